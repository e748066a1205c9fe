export { payChannels } from './channels'
export { default as PayChannels } from './PayChannels.vue'
export { default as PayDialogs } from './PayDialogs.vue'
export { payState, usePayRoad } from './usePayRoad'
