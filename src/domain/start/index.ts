export * from './launch'
export { accountText } from './linkAccount'
export { isStartPage, launchTarget, mayFollow } from './target'
export { leaveLogin } from './wayBack'
