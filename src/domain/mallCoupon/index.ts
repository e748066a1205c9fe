export { default as OfferTicket } from './OfferTicket.vue'
export { default as OfferTickets } from './OfferTickets.vue'
export * from './offers'
export * from './useCouponClaim'
