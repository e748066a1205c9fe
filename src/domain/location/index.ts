export * from './getLocation'
export * from './place'
