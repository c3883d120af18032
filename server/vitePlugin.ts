import { getRequestListener } from '@hono/node-server'
import { runnerImport, type Connect, type Plugin, type PreviewServer, type ViteDevServer } from 'vite'

type StandIn = typeof import('./app')

const PATHS = /^\/(api|area|baiduAI|pictures|partner)\//

/** Answers the server's paths; the app it runs may change between two requests. */
function middleware(load: () => Promise<StandIn>): Connect.NextHandleFunction {
  return (request, response, next) => {
    if (!PATHS.test(request.url ?? '')) return next()
    load()
      .then(({ app }) => getRequestListener(app.fetch)(request, response))
      .catch(next)
  }
}

/** Adds to the printed addresses where to start, and how to sign in. */
async function tellMore(server: ViteDevServer | PreviewServer, load: () => Promise<StandIn>) {
  const { LINK_PAGE, signInHint } = await load()
  const print = server.printUrls.bind(server)
  server.printUrls = () => {
    print()
    console.info(`  ➜  试用入口：${new URL(LINK_PAGE, server.resolvedUrls?.local[0]).href}`)
    console.info(`  ➜  ${signInHint}`)
  }
}

/** Serves the stand-in server in the same process as the app: in development, reloaded when its code changes, and in the preview. */
export function standInServer(): Plugin {
  return {
    name: 'stand-in-server',
    async configureServer(vite) {
      const load = () => vite.ssrLoadModule('/server/app.ts') as Promise<StandIn>
      vite.middlewares.use(middleware(load))
      if (!process.env.VITEST) await tellMore(vite, load)
    },
    async configurePreviewServer(vite) {
      const { module } = await runnerImport<StandIn>('./server/app.ts')
      const load = async () => module
      vite.middlewares.use(middleware(load))
      await tellMore(vite, load)
    },
  }
}
