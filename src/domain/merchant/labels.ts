import { labels } from '@/utils/labels'

export const merchantPayTypeFilter = labels({ 0: '积分', 1: '支付宝', 2: '微信', 3: '银联', 4: '会员卡' }, '-')

/** What the states of the product list mean. */
export const merchantProductTypeFilter = labels({
  1: '库存预警表示商品数量低于设定预警值',
  2: '已售罄代表该商品库存为0，用户可以看到但无法购买',
  3: '仓库中表示已创建，但还未上架用户无法购买',
  4: '已下架表示已暂停售卖，用户选购时不可见',
})
