import { build, preview } from 'vite'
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
  // Tests in one process do without the styles of Vant, and the configuration knows them by this variable.
  delete process.env.VITEST
  await build({ logLevel: 'warn' })
  process.env.VITEST = 'true'
  const server = await preview({ preview: { port: 0 }, logLevel: 'warn' })
  project.provide('site', server.resolvedUrls!.local[0]!)
  return () => server.close()
}
