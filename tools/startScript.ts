import type { Plugin } from 'vite'

/**
 * Passes the URL of the file with the page loaders (kit/pageFiles) to the script in `index.html`, as an attribute. The
 * text of the script therefore stays the same in each release, and so does its hash in the content security policy.
 */
export function startScript(): Plugin {
  let base = '/'
  return {
    name: 'start-script',
    apply: 'build',
    configResolved: (config) => void (base = config.base),
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle = {} }) {
        const pageFilesChunk = Object.values(bundle).find((it) => it.type === 'chunk' && it.name === 'pageFiles')
        if (!pageFilesChunk) throw new Error('The build contains no chunk named pageFiles.')
        return html.replace('<script>', `<script data-list="${base}${pageFilesChunk.fileName}">`)
      },
    },
  }
}
