export * from './addToCart'
export type { CartGoods } from './guestCart'
export * from './quantities'
