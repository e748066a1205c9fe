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

export default defineConfig({
  plugins: [vue()],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  css: { postcss: { plugins: [rpx] } },
  build: { target: 'es2022', chunkSizeWarningLimit: 600 },
  test: {
    include: ['src/**/*.test.ts', 'sandbox/**/*.test.ts'],
    environment: 'happy-dom',
    env: { TZ: 'Asia/Shanghai' },
    restoreMocks: true,
    server: { deps: { inline: ['vant'] } },
  },
})
