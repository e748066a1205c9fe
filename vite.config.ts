import { fileURLToPath } from 'node:url'
import unocss from '@unocss/vite'
import vue from '@vitejs/plugin-vue'
import { AtRule, type Declaration, type Plugin as PostcssPlugin, type Root } from 'postcss'
import icons from 'unplugin-icons/vite'
import { defineConfig } from 'vitest/config'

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

/** A chunk for what every start needs, one for what many screens share, and one for the screens of each area. */
const chunks = [
  { name: 'start', tags: ['$initial' as const], priority: 3 },
  {
    name: (file: string) => file.match(/src\/views\/(\w+\/\w+)/)?.[1]?.replace('/', '-') ?? null,
    debugName: 'area',
    priority: 2,
    includeDependenciesRecursively: false,
  },
  {
    name: 'common',
    test: /\/src\/|node_modules\/@?vant/,
    minShareCount: 4,
    priority: 1,
    includeDependenciesRecursively: false,
  },
]

export default defineConfig({
  plugins: [vue(), unocss(), icons({ compiler: 'vue3', scale: 1 })],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  css: { postcss: { plugins: [rpx, vantLayer] } },
  build: { target: 'es2022', rolldownOptions: { output: { codeSplitting: { groups: chunks } } } },
  test: {
    include: ['src/**/*.test.ts', 'sandbox/**/*.test.ts', 'services/**/*.test.ts'],
    environment: 'happy-dom',
    env: { TZ: 'Asia/Shanghai' },
    restoreMocks: true,
    silent: 'passed-only',
    server: { deps: { inline: ['vant'] } },
  },
})
