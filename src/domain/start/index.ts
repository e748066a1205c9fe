export * from './launch'
export * from './target'
