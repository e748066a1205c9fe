export * from './actions'
export { default as NoMallOrders } from './NoMallOrders.vue'
export * from './order'
export { default as SellerName } from './SellerName.vue'
