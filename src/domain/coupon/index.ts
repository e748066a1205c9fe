export * from './rules'
export { couponDateFormat } from './validity'
