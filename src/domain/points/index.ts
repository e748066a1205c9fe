export { default as PointsChange } from './PointsChange.vue'
export { default as PointsHead } from './PointsHead.vue'
export * from './costs'
