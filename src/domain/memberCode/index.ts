export { default as CodeEnlargePopup } from './CodeEnlargePopup.vue'
