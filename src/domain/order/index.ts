export * from './labels'
export * from './progress'
