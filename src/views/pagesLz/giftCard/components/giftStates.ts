/** The names of the states of a gift. The back end numbers them from 1. */
export const giftStates = ['待接收', '已完成', '已拒绝', '已撤销']
