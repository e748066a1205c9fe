export { default as AddressCard } from './AddressCard.vue'
export { default as CityPicker } from './CityPicker.vue'
export type { RegionLevel } from './RegionLevels.vue'
export { default as SelectAddress } from './SelectAddress.vue'
