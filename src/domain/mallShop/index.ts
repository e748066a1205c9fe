export * from './useShop'
