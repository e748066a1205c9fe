export { default as CodeEnlargePopup } from './CodeEnlargePopup.vue'
export * from './pendingTab'
export * from './showMemberCode'
