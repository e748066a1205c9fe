export { default as LQPageList } from './LQPageList.vue'
export * from './usePagedList'
