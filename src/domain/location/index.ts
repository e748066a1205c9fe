export * from './getLocation'
export * from './nearby'
export * from './place'
