export * from './checks'
export * from './msg'
export * from './multifileUpload'
