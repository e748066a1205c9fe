export { typeUpTo10000, typeUpTo20000 } from './amount'
export { default as AmountKeypad } from './AmountKeypad.vue'
export { default as StationPaid } from './StationPaid.vue'
export * from './useStationPay'
