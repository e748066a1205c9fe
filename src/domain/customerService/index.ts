export { default as CustomerCentre } from './CustomerCentre.vue'
