export * from './launch'
export { isStartPage, launchTarget, mayFollow } from './target'
export { leaveLogin } from './wayBack'
