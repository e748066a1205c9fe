import { fileURLToPath } from 'node:url'
import unocss from '@unocss/vite'
import vue from '@vitejs/plugin-vue'
import { AtRule, type Declaration, type Plugin as PostcssPlugin, type Root } from 'postcss'
import icons from 'unplugin-icons/vite'
import type { Plugin, Rolldown } from 'vite'
import { defineConfig } from 'vitest/config'
import { checkSettings } from './scripts/checkSettings.ts'
import { startStyles } from './scripts/startStyles.ts'

/** Turns `24rpx` into a length of which 750 make up the width of the phone frame. */
const rpx: PostcssPlugin = {
  postcssPlugin: 'rpx',
  Declaration: (declaration: Declaration) => {
    if (declaration.value.includes('rpx')) {
      declaration.value = declaration.value.replace(/(-?[\d.]+)rpx\b/g, 'calc(var(--rpx) * $1)')
    }
  },
  AtRule: (rule: AtRule) => {
    if (rule.params.includes('rpx')) throw rule.error('rpx has no meaning in the condition of an at-rule')
  },
}

/** Puts vant's own rules below all of the app's, whichever style sheet comes last. */
const vantLayer: PostcssPlugin = {
  postcssPlugin: 'vant-layer',
  Once(root: Root) {
    if (!root.source?.input.file?.includes('node_modules/vant/')) return
    const layer = new AtRule({ name: 'layer', params: 'vant', nodes: [] })
    layer.append(root.nodes)
    root.append(layer)
  },
}

/** Gives the page the name of the app, and its icon from where the other pictures lie. */
function named(): Plugin {
  let env: Record<string, string> = {}
  return {
    name: 'named',
    configResolved(config) {
      env = config.env
    },
    transformIndexHtml: html =>
      html
        .replaceAll('途憩', env.VITE_APP_NAME || '途憩')
        .replace('href="/html/', `href="${(env.VITE_BACKEND_ORIGIN ?? '').replace(/\/+$/, '')}/html/`),
  }
}

/** What brings a large package along is fetched only by the screens that show it. */
const heavy = /RichText|components\/codes|digest|LotteryRules|CouponSections/

/** What many screens share, but only those about the same thing. */
const topic = /src\/domain\/(map|serviceArea|coupon|pointsShop|login)\//
const shared = /\/src\/|node_modules\/(@?vant|dayjs)/

/**
 * A chunk for what every start needs, one for what it can end on (the home tab with the tab bar's icons and the toasts,
 * and the terms), one for the screens of each area, one for the icons, one for each topic and one for what many screens
 * share. On the road, many small files take longer than some bytes too many.
 */
const chunks = [
  { name: 'start', tags: ['$initial' as const], priority: 4 },
  {
    name: 'home',
    test: /views\/(pages\/home\/index|pagesExtras\/login\/privacyApp)\.vue|shell\/DrawnIcon|platform\/toasts/,
    priority: 3,
  },
  {
    name: (file: string) =>
      file.match(/src\/views\/(pagesMall\/view\/\w+|\w+\/\w+)/)?.[1]?.replaceAll('/', '-') ?? null,
    debugName: 'area',
    priority: 2,
    // A screen that needs little of its area doesn't wait for the rest.
    entriesAware: true,
    entriesAwareMergeThreshold: 18_000,
    includeDependenciesRecursively: false,
  },
  { name: 'icons', test: /icons\//, minShareCount: 2, priority: 1, includeDependenciesRecursively: false },
  {
    name: (file: string) => file.match(topic)?.[1] ?? 'common',
    debugName: 'common',
    test: (file: string) => shared.test(file) && !heavy.test(file),
    minShareCount: 6,
    priority: 1,
    includeDependenciesRecursively: false,
  },
  // Left with its screen's entry, a part would run only after the area that uses it.
  {
    // What only `import()` brings in stays apart, and isn't fetched before it is asked for.
    name: (file: string, build: Rolldown.ChunkingContext) =>
      build.getModuleInfo(file.split('?')[0]!)?.importers.length === 0 ? null : 'parts',
    debugName: 'parts',
    entriesAware: true,
    entriesAwareMergeThreshold: 4000,
    includeDependenciesRecursively: false,
  },
]

export default defineConfig({
  plugins: [
    checkSettings(),
    vue({ features: { optionsAPI: false } }),
    unocss(),
    icons({ compiler: 'vue3', scale: 1 }),
    named(),
    startStyles(),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  css: { postcss: { plugins: [rpx, vantLayer] } },
  build: {
    target: 'es2022',
    // The list of what each screen needs costs every start 5 KB, and whoever opens another page several round trips less.
    modulePreload: { polyfill: false },
    rolldownOptions: {
      output: {
        codeSplitting: { groups: chunks },
        // Every start fetches the names of all files.
        hashCharacters: 'hex',
        chunkFileNames: ({ name }) => `assets/${name.split('~')[0]}-[hash:7].js`,
        assetFileNames: ({ names }) => `assets/${names[0]?.split(/[~.]/)[0]}-[hash:6][extname]`,
      },
    },
  },
  test: {
    include: ['*.test.js', 'src/**/*.test.ts', 'sandbox/**/*.test.ts', 'services/**/*.test.ts'],
    environment: 'happy-dom',
    // On a busy machine it takes a while until a module is there.
    testTimeout: 20_000,
    // Two hours behind the clocks that the back ends tell their times by.
    env: { TZ: 'Asia/Urumqi' },
    restoreMocks: true,
    silent: 'passed-only',
    server: { deps: { inline: ['vant'] } },
  },
})
