export * from './cart'
export * from './memberConfig'
export * from './saveAmount'
export * from './session'
