export * from './checks'
export * from './extra'
export * from './msg'
export * from './multifileUpload'
