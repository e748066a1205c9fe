export * from './checkout'
export * from './lines'
export * from './order'
