export * from './addToCart'
export type { CartGoods } from './guestCart'
export { default as PurchasePop } from './PurchasePop.vue'
export * from './quantities'
