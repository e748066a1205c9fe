export { couponDateFormat } from './validity'
