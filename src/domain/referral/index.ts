export * from './activity'
export { default as ActivityRow } from './ActivityRow.vue'
