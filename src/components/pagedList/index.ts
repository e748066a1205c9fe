export { default as LQPageList } from './LQPageList.vue'
export * from './usePagedList'
export * from './useRecord'
