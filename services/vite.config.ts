import { defineConfig } from 'vite'

/** Makes one file of each service, which Node starts on its own. */
export default defineConfig({
  build: {
    ssr: true,
    target: 'node20',
    outDir: 'build',
    emptyOutDir: false,
    rolldownOptions: { input: { link: 'services/link/index.ts' }, output: { entryFileNames: '[name].mjs' } },
  },
})
