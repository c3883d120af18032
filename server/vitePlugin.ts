import { getRequestListener } from '@hono/node-server'
import { runnerImport, type Connect, type Plugin, type PreviewServer, type ViteDevServer } from 'vite'

type ServerModule = typeof import('./app')

const SERVER_PATHS = /^\/(api|area|baiduAI|pictures|partner)\//

/** Calls `load` for each request, because the server's code may have changed. */
function serverMiddleware(load: () => Promise<ServerModule>): Connect.NextHandleFunction {
  return (request, response, next) => {
    if (!SERVER_PATHS.test(request.url ?? '')) return next()
    load()
      .then(({ app }) => getRequestListener(app.fetch)(request, response))
      .catch(next)
  }
}

/** Makes Vite also print the URL of the page of links and the sign-in hint when it prints its URLs at startup. */
async function addStartupHints(server: ViteDevServer | PreviewServer, load: () => Promise<ServerModule>) {
  const { LINK_PAGE_PATH, signInHint } = await load()
  const print = server.printUrls.bind(server)
  server.printUrls = () => {
    print()
    console.info(`  ➜  试用入口：${new URL(LINK_PAGE_PATH, server.resolvedUrls?.local[0]).href}`)
    console.info(`  ➜  ${signInHint}`)
  }
}

/** Runs the stand-in server in the Vite process, in development (reloaded when its code changes) and in preview. */
export function standInServer(): Plugin {
  return {
    name: 'stand-in-server',
    async configureServer(vite) {
      const load = () => vite.ssrLoadModule('/server/app.ts') as Promise<ServerModule>
      vite.middlewares.use(serverMiddleware(load))
      if (!process.env.VITEST) await addStartupHints(vite, load)
    },
    async configurePreviewServer(vite) {
      const { module } = await runnerImport<ServerModule>('./server/app.ts')
      const load = async () => module
      vite.middlewares.use(serverMiddleware(load))
      await addStartupHints(vite, load)
    },
  }
}
