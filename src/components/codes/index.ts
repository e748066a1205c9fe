export { default as BarcodeImage } from './BarcodeImage.vue'
export { default as CodePanel } from './CodePanel.vue'
export { default as QrCode } from './QrCode.vue'
