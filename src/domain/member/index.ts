export * from './assets'
export { default as GradeBadges } from './GradeBadges.vue'
export * from './name'
