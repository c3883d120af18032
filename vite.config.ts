import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import logical from 'postcss-logical'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import { standInServer } from './server/vitePlugin.ts'
import { fetchFirst } from './tools/fetchFirst.ts'
import { gzipAssets } from './tools/gzipAssets.ts'
import { iconFontAsFile } from './tools/iconFontAsFile.ts'
import { startScript } from './tools/startScript.ts'

// All servers of the app use Chinese time, so the stand-in server does too, whatever machine it runs on.
process.env.TZ = 'Asia/Shanghai'

export default defineConfig({
  plugins: [
    vue(),
    components({ dirs: [], dts: 'components.d.ts', resolvers: [VantResolver({ importStyle: !process.env.VITEST })] }),
    iconFontAsFile(),
    gzipAssets(),
    fetchFirst(),
    startScript(),
    standInServer(),
  ],
  // Chrome 79 doesn't support logical properties such as `padding-block`.
  css: { postcss: { plugins: [logical()] } },
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  build: {
    // The oldest supported browsers, which are still common as web views on old phones.
    target: ['chrome79', 'safari13.1'],
    rolldownOptions: {
      // The name identifies the app's entry script (kit/phone/browserRelease).
      input: { varnolo: 'index.html' },
      // Inlines constants such as endpoint paths. Otherwise the first screen would load the paths of all endpoints.
      optimization: { inlineConst: { mode: 'all' } },
    },
  },
  // If Vant were pre-bundled, the page would reload in development whenever a component is used for the first time.
  optimizeDeps: { exclude: ['vant'], include: ['zxing-wasm/reader'] },
  server: { port: 5170 },
  // With `cors`, responses vary by origin, and `import()` can't use the files that `fetch` has put into the cache
  // (kit/appFiles).
  preview: { port: 5170, cors: false },
  test: {
    // Test files leave memory behind in their worker, which is replaced at this limit.
    vmMemoryLimit: '1GB',
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          include: ['{src,server}/**/*.test.ts'],
          environment: 'happy-dom',
          unstubGlobals: true,
          // Needs half the CPU time of a separate process for each file.
          pool: 'vmThreads',
          // The first test of a file includes compiling the code of its page, which takes long on a busy machine.
          testTimeout: 30_000,
        },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          include: ['tests/**/*.test.ts'],
          globalSetup: 'tests/support/globalSetup.ts',
          testTimeout: 300_000,
          hookTimeout: 180_000,
          expect: { poll: { timeout: 60_000 } },
        },
      },
    ],
  },
})
