export { default as FuelChoice } from './FuelChoice.vue'
export { fuels } from './fuels'
export * from './labels'
export { default as PlateField } from './PlateField.vue'
