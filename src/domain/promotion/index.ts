export * from './labels'
export * from './rules'
