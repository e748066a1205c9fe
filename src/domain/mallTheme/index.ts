export * from './theme'
