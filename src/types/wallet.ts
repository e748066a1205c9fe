import type { Numeric } from './wire'

/** A change of the balance in the inner wallet, which internal and key-account members have. */
export interface WalletChangeRecord {
  id?: Numeric
  /** 1 spent, 2 recharged, 3 refunded, 4 adjusted. Older records name this field `changeType`. */
  type?: Numeric
  changeType?: Numeric
  typeName?: string
  changeTypeName?: string
  changeAmount?: Numeric
  amount?: Numeric
  beforeBalance?: Numeric
  afterBalance?: Numeric
  goodsList?: { goodsName?: string; quantity?: Numeric }[]
  goodsName?: string
  quantity?: Numeric
  orderTitle?: string
  serialNo?: string
  businessNo?: string
  orderNo?: string
  rechargeUnit?: string
  remark?: string
  createDatetimeStr?: string
  createDatetime?: string
}

export interface WalletPayRecord {
  createDatetimeStr?: string
  /** Where the wallet was used. */
  channel?: string
  amount?: Numeric
  sourceOrderNo?: string
  /** 0 a payment, any other value a refund. */
  type?: Numeric
}
