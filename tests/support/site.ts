import { execSync } from 'node:child_process'
import type { TestProject } from 'vitest/node'
import { findChromium } from '../../tools/chromium'

declare module 'vitest' {
  interface ProvidedContext {
    chromium: string
  }
}

/** Before the journeys: a browser, and the built app. Each journey serves it by itself. */
export default function setup(project: TestProject) {
  project.provide('chromium', findChromium())
  // A process of its own: under the runner's variables Vue and Vant would be built for tests, not for users.
  execSync('npx vite build --logLevel warn', {
    env: { ...process.env, VITEST: undefined, NODE_ENV: 'production' },
    stdio: 'inherit',
  })
}
