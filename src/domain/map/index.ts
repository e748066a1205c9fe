export * from './navigationApps'
export * from './openLocation'
