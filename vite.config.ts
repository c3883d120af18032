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

// As all servers of the app the stand-in writes Chinese time, whatever machine it runs on.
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
  // Old web views know `padding-block` and its like only by their sides.
  css: { postcss: { plugins: [logical()] } },
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  build: {
    // Old phone web views still open the app.
    target: ['chrome79', 'safari13.1'],
    // Each page brings the names of its endpoints along; the first screen would load those of all.
    rolldownOptions: {
      // By this name the files of the start are known from those of any other site (kit/phone/browserRelease).
      input: { varnolo: 'index.html' },
      optimization: { inlineConst: { mode: 'all' } },
    },
  },
  // Bundled beforehand, each Vant component that a page uses for the first time would reload the page in development.
  optimizeDeps: { exclude: ['vant'], include: ['zxing-wasm/reader'] },
  server: { port: 5170 },
  // The app's files must not vary by origin: what `fetch` has brought (kit/appFiles) is then no use to the import.
  preview: { port: 5170, cors: false },
  test: {
    // Each file leaves memory behind in its worker, which is replaced when it holds so much.
    vmMemoryLimit: '1GB',
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          include: ['{src,server}/**/*.test.ts'],
          environment: 'happy-dom',
          unstubGlobals: true,
          // Half the work of a process for each file.
          pool: 'vmThreads',
          // The first test of a file waits for the code of its page, which takes long on a busy machine.
          testTimeout: 30_000,
        },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          include: ['tests/**/*.test.ts'],
          globalSetup: 'tests/support/site.ts',
          testTimeout: 300_000,
          hookTimeout: 180_000,
          expect: { poll: { timeout: 60_000 } },
        },
      },
    ],
  },
})
