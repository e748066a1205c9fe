export * from './getLocation'
export * from './nearby'
export * from './place'
export { followMember, lastSeen } from './sighting'
