export * from './mallSwitch'
export * from './systemConfig'
export * from './theme'
export * from './toPage'
