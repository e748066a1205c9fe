export * from './actions'
export * from './order'
