import { defineConfig } from 'vite'
import app from '../../vite.config'

/** Makes the maps for other shells. In one build with the app, the first script of each would hold that of the other. */
export default defineConfig({
  ...app,
  base: './',
  build: {
    target: 'es2022',
    emptyOutDir: false,
    rolldownOptions: { input: ['static/html/appMap.html', 'static/html/driversMiniMap.html'] },
  },
})
