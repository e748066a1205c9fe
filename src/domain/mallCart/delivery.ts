export const ADDRESS_UNSERVED = '当前收货地址不支持配送，请修改收货地址'
