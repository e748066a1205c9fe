import { defineConfig } from 'vite'
import app from '../../vite.config.ts'

/** Builds the maps for other apps. In one build with this app, each would load scripts of the other at its start. */
export default defineConfig({
  ...app,
  base: './',
  build: {
    target: app.build?.target,
    emptyOutDir: false,
    rolldownOptions: { input: ['static/html/appMap.html', 'static/html/driversMiniMap.html'] },
  },
})
