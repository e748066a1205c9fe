type Platform = 'android' | 'ios' | 'harmonyos' | 'web'

interface SystemInfo {
  platform: Platform
  brand: string
  model: string
  /** Name and version of the operating system. */
  system: string
  screenWidth: number
  screenHeight: number
  windowWidth: number
  windowHeight: number
  statusBarHeight: number
  safeAreaBottom: number
}

const makers = /huawei|honor|xiaomi|redmi|oppo|realme|vivo|iqoo|samsung|oneplus|meizu/i

const first = (text: string, pattern: RegExp) => text.match(pattern)?.[1]?.trim() ?? ''

/** The phone and its system. Quicker than `systemInfo`, whose sizes make the browser lay out the page first. */
export function device(agent = navigator.userAgent): Pick<SystemInfo, 'platform' | 'brand' | 'model' | 'system'> {
  const apple = first(agent, /\b(iPhone|iPad|iPod)\b/)
  if (apple) {
    const version = first(agent, / OS (\d+(?:_\d+)*)/).replaceAll('_', '.')
    return { platform: 'ios', brand: 'Apple', model: apple, system: `iOS ${version}`.trim() }
  }
  const brand = agent.match(makers)?.[0] ?? ''
  const model = first(agent, /Android [^;)]*; (?:[a-z]{2}-[a-z]{2}; )?([^;)]*?)(?: Build\/[^;)]*)?[;)]/i)
  const harmony = agent.match(/(?:OpenHarmony|HarmonyOS)(?: [\d.]+)?/)?.[0]
  if (harmony && !agent.includes('Android')) return { platform: 'harmonyos', brand, model, system: harmony }
  const android = agent.match(/Android(?: [\d.]+)?/)?.[0]
  if (android) return { platform: 'android', brand, model, system: android }
  return { platform: 'web', brand: '', model: '', system: first(agent, /(Windows|Mac OS X|Linux)/) }
}

/** The phone's safe-area inset in pixels, which the style sheet holds in a variable. */
const inset = (name: string) =>
  parseFloat(getComputedStyle(document.documentElement).getPropertyValue(`--safe-${name}`)) || 0

export const systemInfo = (): SystemInfo => ({
  ...device(),
  screenWidth: screen.width,
  screenHeight: screen.height,
  windowWidth: document.body.clientWidth,
  windowHeight: document.body.clientHeight,
  statusBarHeight: inset('top'),
  safeAreaBottom: inset('bottom'),
})
