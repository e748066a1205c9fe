export { default as OfferTicket } from './OfferTicket.vue'
export * from './offers'
export * from './useCouponClaim'
