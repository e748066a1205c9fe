import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import type { AtRule, Declaration, Plugin as PostcssPlugin } from 'postcss'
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
  plugins: [vue()],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  css: { postcss: { plugins: [rpx] } },
  build: { target: 'es2022', rolldownOptions: { output: { codeSplitting: { groups: chunks } } } },
  test: {
    include: ['src/**/*.test.ts', 'sandbox/**/*.test.ts'],
    environment: 'happy-dom',
    env: { TZ: 'Asia/Shanghai' },
    restoreMocks: true,
    silent: 'passed-only',
    server: { deps: { inline: ['vant'] } },
  },
})
