export { default as ScanEntry } from './ScanEntry.vue'
