/** How far a gift is. */
export const giftStates = ['待接收', '已完成', '已拒绝', '已撤销']
