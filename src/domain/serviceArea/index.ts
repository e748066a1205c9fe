export * from './facilities'
export * from './labels'
export * from './record'
