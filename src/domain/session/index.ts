export * from './consent'
export * from './member'
export * from './session'
