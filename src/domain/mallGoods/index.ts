export { default as MallPrice } from './MallPrice.vue'
