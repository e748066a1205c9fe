export { default as StationField } from './StationField.vue'
export * from './useStations'
