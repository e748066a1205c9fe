import { labels } from '@/utils/labels'

export const serviceAreaState = labels({ 0: '营业中', 1: '部分营业', 2: '暂停营业', 3: '已关闭' }, '暂无')

export const starLevel = labels({ 1: '三星级服务区', 2: '四星级服务区', 3: '五星级服务区', 4: '新建服务区' })

/** The direction of travel in short, with a space behind it: 北京到上海方向 becomes 【北京  -  上海】. */
export function extractCitiesAdvanced(direction: unknown): string {
  if (!direction || typeof direction !== 'string') return ''
  const towns = /([\u4e00-\u9fa5]{1,10})到([\u4e00-\u9fa5]{1,10})方向/.exec(direction.replace(/\s/g, ''))
  return towns ? `【${towns[1]}  -  ${towns[2]}】 ` : `【${direction}】 `
}
