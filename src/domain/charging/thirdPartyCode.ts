import { confirm, toast } from '@/platform/feedback'
import { openMiniProgram } from '@/platform/outside'
import { scanCode } from '@/platform/scanner'
import { openUrl, pageUrl, readUrl, takePass } from '@/runtime'
import { miniPrograms, weilaiCodeMarker } from '@/settings'

const partners = [
  { marker: 'rvqpen', name: '通衡新能源', appId: miniPrograms.tongheng, path: '/pages/map/index' },
  { marker: weilaiCodeMarker, name: '蔚来', appId: miniPrograms.weilai, path: '/pages/index/index' },
]

/** Scans the code of a charging pile, and opens the page or the mini program in which its brand lets members charge. */
export async function thirdPartyCode(): Promise<void> {
  const pass = takePass()
  const text = await scanCode({ onlyQr: true }).catch(() => toast('扫码失败，请重试'))
  if (!text) return
  if (text.includes('lixiang')) {
    return void openUrl(pageUrl('pagesLz/chargingQrCode/lixiang', { code: readUrl(text).query.qrcode }))
  }
  const partner = partners.find(({ marker }) => text.includes(marker))
  if (!partner) return toast('未识别到有效的充电码')
  if (!(await confirm({ text: `需前往【${partner.name}】，确认跳转？` }, pass))) return
  await openMiniProgram(partner).catch(() => toast('打开失败'))
}
