import { execSync } from 'node:child_process'
import type { TestProject } from 'vitest/node'
import { findChromium } from '../../tools/chromium'

declare module 'vitest' {
  interface ProvidedContext {
    chromium: string
  }
}

/** Runs once before all end-to-end tests: finds Chromium and builds the app. Each test file starts its own server. */
export default function setup(project: TestProject) {
  project.provide('chromium', findChromium())
  // Build in a separate process: with the test runner's environment variables, Vue and Vant would be built in test
  // mode.
  execSync('npx vite build --logLevel warn', {
    env: { ...process.env, VITEST: undefined, NODE_ENV: 'production' },
    stdio: 'inherit',
  })
}
