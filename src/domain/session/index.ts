export * from './consent'
export * from './member'
export * from './session'
export * from './useFreshMember'
