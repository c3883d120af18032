import { execSync } from 'node:child_process'
import { preview } from 'vite'
import type { TestProject } from 'vitest/node'
import { findChromium } from '../../tools/chromium'

declare module 'vitest' {
  interface ProvidedContext {
    chromium: string
    site: string
  }
}

/** Before the journeys: a browser, and the built app with its stand-in server on a port of its own. */
export default async function setup(project: TestProject) {
  project.provide('chromium', findChromium())
  // A process of its own: under the runner's variables Vue and Vant would be built for tests, not for users.
  execSync('npx vite build --logLevel warn', {
    env: { ...process.env, VITEST: undefined, NODE_ENV: 'production' },
    stdio: 'inherit',
  })
  const server = await preview({ preview: { port: 0 }, logLevel: 'warn' })
  project.provide('site', server.resolvedUrls!.local[0]!)
  return () => server.close()
}
