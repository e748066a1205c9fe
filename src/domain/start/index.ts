export * from './launch'
export * from './target'
export { leaveLogin } from './wayBack'
