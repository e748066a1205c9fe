export { default as HomeDeco } from './HomeDeco.vue'
export * from './goods'
export * from './links'
export * from './read'
