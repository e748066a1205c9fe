export * from './goods'
