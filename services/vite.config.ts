import { defineConfig } from 'vite'

/** Builds each service into a single file that Node can run. */
export default defineConfig({
  build: {
    ssr: true,
    target: 'node20',
    outDir: 'build',
    emptyOutDir: false,
    rolldownOptions: { input: { link: 'services/link/index.ts' }, output: { entryFileNames: '[name].mjs' } },
  },
})
