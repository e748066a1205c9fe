import { defineConfig } from 'vite'
import app from '../../vite.config'

/** Builds the maps for other apps. They have a build of their own: otherwise, they would load scripts of this app. */
export default defineConfig({
  ...app,
  base: './',
  build: {
    target: 'es2022',
    emptyOutDir: false,
    rolldownOptions: { input: ['static/html/appMap.html', 'static/html/driversMiniMap.html'] },
  },
})
