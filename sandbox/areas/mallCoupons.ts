import dayjs from 'dayjs'
import { getMallCoupons } from '@/api/mallApi'
import type { MallCoupon, Sent } from '@/types'
import { mallPage, on } from '../kit'
import { categoryNamed } from '../mall/categories'
import { shopNamed } from '../mall/shops'
import { goodsNamed } from '../mall/stock'
import { mallMember } from './mall'

const [AMOUNT, RATE, FREIGHT] = [1, 2, 4]
const [UNUSED, USED, EXPIRED] = [1, 2, 3]

const day = (offset: number) => dayjs().add(offset, 'day').format('YYYY-MM-DD')
const everything = { useType: 1, useTypeValue: '全部商品可用' }

const samples: Sent<MallCoupon>[] = [
  {
    couponType: AMOUNT,
    publishValue: 20,
    couponContent: '满199元可用',
    ...everything,
    description: '商城全部商品可用，秒杀与预售商品除外。',
  },
  {
    couponType: RATE,
    publishValue: '8',
    couponContent: '满100元可用，最多减50元',
    useType: 3,
    cateIds: ['干果坚果', '蜂蜜果酱'].map(name => categoryNamed(name).id).join(),
    useTypeValue: '新疆干果、蜂蜜可用',
    description: '限干果坚果与蜂蜜果酱两类商品使用。',
  },
  { couponType: FREIGHT, publishValue: 0, couponContent: '满59元可用', ...everything, description: '' },
  { couponType: FREIGHT, publishValue: 5, couponContent: '无门槛', ...everything, description: '偏远地区除外。' },
  {
    couponType: AMOUNT,
    publishValue: '12.50',
    couponContent: '满80元可用',
    useType: 2,
    goodsIds: ['若羌灰枣', '和田玫瑰花酱'].map(name => goodsNamed(name).id).join(),
    storeId: shopNamed('和田大枣旗舰店').id,
    useTypeValue: '和田大枣旗舰店指定商品可用',
    description: '限店铺内指定商品使用，退货后不退还。',
  },
]
const kinds: Record<number, string> = { [AMOUNT]: '满减券', [RATE]: '折扣券', [FREIGHT]: '运费券' }

const coupons = [UNUSED, USED, EXPIRED].flatMap((useState, place) =>
  Array.from({ length: [13, 4, 2][place]! }, (_, index) => ({
    ...samples[index % samples.length],
    couponMemberId: place * 100 + index + 1,
    couponTypeValue: kinds[Number(samples[index % samples.length]!.couponType)],
    useState,
    effectiveStart: day(-30 - index),
    effectiveEnd: day(useState === EXPIRED ? -3 - index : 15 + index),
  })),
)

/** The same ones for every member. */
on(getMallCoupons, call => {
  mallMember(call)
  const found = coupons.filter(coupon => coupon.useState === Number(call.data.useState))
  return mallPage(found, call.data)
})
