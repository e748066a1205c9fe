export { default as StationField } from './StationField.vue'
