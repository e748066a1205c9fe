import { fileURLToPath } from 'node:url'
import cascadeLayers from '@csstools/postcss-cascade-layers'
import unocss from '@unocss/vite'
import vue from '@vitejs/plugin-vue'
import { AtRule, type Declaration, type Plugin as PostcssPlugin, type Root } from 'postcss'
import icons from 'unplugin-icons/vite'
import type { Plugin, Rolldown } from 'vite'
import { defineConfig } from 'vitest/config'
import { checkSettings } from './scripts/checkSettings.ts'
import { startStyles } from './scripts/startStyles.ts'

/** Turns lengths like `24rpx` into CSS that browsers know. 750rpx are the width of the phone. */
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

/**
 * Puts the styles of vant into a layer. The app's styles then override them, even if vant's load last. Old browsers know
 * no layers, so `cascadeLayers` makes longer selectors of them. It sees one file at a time and needs their order in each.
 */
const layers: PostcssPlugin = {
  postcssPlugin: 'layers',
  Once(root: Root) {
    const file = root.source?.input.file ?? ''
    // The styles in `index.html` need no layers, and would only grow.
    if (file.includes('.html')) return
    if (file.includes('node_modules/vant/')) {
      const layer = new AtRule({ name: 'layer', params: 'vant', nodes: [] })
      layer.append(root.nodes)
      root.append(layer)
    }
    root.prepend(new AtRule({ name: 'layer', params: 'reset, vant' }))
  },
}

/** Writes the app's name into `index.html`, and the host from which the page's icon loads. */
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

/** Modules that import a large package. They stay out of the shared files, so that few screens have to load them. */
const heavy = /RichText|components\/codes|digest|LotteryRules|CouponSections/

/** Folders that many screens use, but only screens about the same topic. Each of them becomes a file of its own. */
const topic = /src\/domain\/(map|serviceArea|coupon|pointsShop|login)\//
const shared = /\/src\/|node_modules\/(@?vant|dayjs)/

/**
 * Which modules the build puts together into one file (chunk). On a slow network, many small files take longer than a
 * few that hold some code too much.
 *
 * - `start`: what every start of the app needs.
 * - `home`: the first page that members see, which is the home tab or the terms.
 * - `area`: a file for the screens of each folder like `src/views/pagesLz/order`.
 * - `icons`: the icons that several screens use.
 * - `common`: a file for each topic, and one for what screens of all topics share.
 * - `parts`: everything else.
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
    // Splits a large file again, so that a screen doesn't load much code that only the others in its folder need.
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
  // Without this group, a component that a single screen uses would run after the screen's own code, which needs it.
  {
    // Modules that are only loaded by `import()` get files of their own, which load when the app asks for them.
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
  css: { postcss: { plugins: [rpx, layers, cascadeLayers()] } },
  build: {
    // For Chromium 80 and iOS 14.5.
    target: 'es2020',
    // Only switches off a polyfill for old browsers. With `false` for all of `modulePreload`, the start would load 5 KB
    // less, but the files of a screen would load one after another, and not all at once.
    modulePreload: { polyfill: false },
    rolldownOptions: {
      output: {
        codeSplitting: { groups: chunks },
        // Every start loads a list with the names of all files. Short hashes of few characters keep it small when compressed.
        hashCharacters: 'hex',
        chunkFileNames: ({ name }) => `assets/${name.split('~')[0]}-[hash:7].js`,
        assetFileNames: ({ names }) => `assets/${names[0]?.split(/[~.]/)[0]}-[hash:6][extname]`,
      },
    },
  },
  test: {
    include: ['*.test.js', 'scripts/**/*.test.js', 'src/**/*.test.ts', 'sandbox/**/*.test.ts', 'services/**/*.test.ts'],
    environment: 'happy-dom',
    // Since version 25, Node has a `localStorage` of its own, which would take the place of the page's.
    execArgv: 'localStorage' in globalThis ? ['--no-experimental-webstorage'] : [],
    // On a busy machine, a test may wait long for the modules that it imports.
    testTimeout: 20_000,
    // Two hours behind Beijing, whose time the back ends use: tests fail if the app takes their times for local ones.
    env: { TZ: 'Asia/Urumqi' },
    restoreMocks: true,
    silent: 'passed-only',
    server: { deps: { inline: ['vant'] } },
  },
})
