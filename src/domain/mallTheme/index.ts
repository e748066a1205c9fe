export { set16ToRgb } from './colors'
export * from './theme'
