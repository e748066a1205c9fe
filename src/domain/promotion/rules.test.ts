/*
 * Checks the wording of promotions: thresholds in yuan or pieces, reductions, discounts and
 * exchange goods. Types sent as strings must read like numbers.
 */
import { expect, it } from 'vitest'
import type { PromotionRule, Sent } from '@/types'
import { lessFilter, promotionNameFilter, promotionNameLowerFilter } from './rules'

const rules = (...list: Sent<PromotionRule>[]) => list as PromotionRule[]

it('a promotion says in words what the member saves', () => {
  const saleRules = rules(
    { saleType: '1', progressType: '1', progress: 100, money: 20 },
    { saleType: 1, progressType: 2, progress: 3, money: 5 },
    { saleType: 2, progressType: 1, progress: 200, money: 8.5 },
  )
  const addRules = rules({ progressType: 2, progress: 2, convertCom: { name: '矿泉水' } })
  expect(promotionNameFilter({ saleRules })).toBe('满100元减20;满3件减5;满200元打8.5折')
  expect(promotionNameLowerFilter({ addRules })).toBe('满2件换购矿泉水')
  // `lessFilter` stops after two rules, so the discount in third place must be missing here.
  expect(lessFilter(saleRules)).toBe('满100元减20;满3件减5')
  expect([lessFilter(null), promotionNameFilter({})]).toEqual(['', ''])
})
