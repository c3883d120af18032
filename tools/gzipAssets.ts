import { readFile } from 'node:fs/promises'
import { resolve } from 'node:path'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import type { Plugin } from 'vite'

const CONTENT_TYPES: Record<string, string> = { js: 'text/javascript', css: 'text/css' }

/** Compresses the built code in the preview, so that measurements of loading times are realistic. */
export function gzipAssets(): Plugin {
  return {
    name: 'gzip-assets',
    configurePreviewServer({ middlewares, config }) {
      const compressedFiles = new Map<string, Promise<Buffer>>()
      middlewares.use((request, response, next) => {
        const [, file, extension] = /^\/(assets\/[\w.-]+\.(js|css))$/.exec(request.url ?? '') ?? []
        if (!file || !extension || !String(request.headers['accept-encoding']).includes('gzip')) return next()
        const path = resolve(config.root, config.build.outDir, file)
        const body = compressedFiles.get(file) ?? readFile(path).then((it) => promisify(gzip)(it))
        compressedFiles.set(file, body)
        body.then(
          (it) =>
            response
              .writeHead(200, {
                'content-type': CONTENT_TYPES[extension],
                'content-encoding': 'gzip',
                'cache-control': 'max-age=31536000, immutable',
              })
              .end(it),
          () => next(),
        )
      })
    },
  }
}
