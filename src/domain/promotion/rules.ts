/*
 * Words promotion rules as short Chinese phrases and joins them with semicolons. The filters made
 * by `firstTwo` take a list of rules and word at most two; the other two take a promotion and word
 * its whole list.
 */
import type { Promotion, PromotionRule } from '@/types'
import { listOf, num } from '@/utils/values'

type Write = (rule: PromotionRule) => string

/**
 * Type 1 counts yuan, everything else pieces: type 2 with `progress` 3 gives 满3件.
 */
const threshold: Write = rule => `满${rule.progress ?? 0}${num(rule.progressType) === 1 ? '元' : '件'}`
const reduction: Write = rule => `${threshold(rule)}减${rule.money ?? 0}`
const discount: Write = rule => `${threshold(rule)}打${rule.money ?? 0}折`
const addOn: Write = rule => `${threshold(rule)}换购`

const joined = (rules: PromotionRule[] | null | undefined, write: Write) => listOf(rules).map(write).join(';')

const firstTwo = (write: Write) => (rules: PromotionRule[] | null | undefined) => joined(rules?.slice(0, 2), write)

export const lessFilter = firstTwo(reduction)
export const rebateFilter = firstTwo(discount)
export const promationLowpriceFilter = firstTwo(addOn)

/**
 * A `saleType` other than 1 reads as a discount.
 */
export const promotionNameFilter = (promotion: Promotion): string =>
  joined(promotion.saleRules, rule => (num(rule.saleType) === 1 ? reduction(rule) : discount(rule)))

export const promotionNameLowerFilter = (promotion: Promotion): string =>
  joined(promotion.addRules, rule => addOn(rule) + (rule.convertCom?.name ?? ''))
