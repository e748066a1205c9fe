export * from './record'
export { default as WalletLimits } from './WalletLimits.vue'
