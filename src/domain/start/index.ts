export * from './launch'
export { launchTarget, mayFollow } from './target'
export { leaveLogin } from './wayBack'
