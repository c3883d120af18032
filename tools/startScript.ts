import type { Plugin } from 'vite'

/**
 * Passes the URL of the list of page files to the script in `index.html`, as an attribute. The text of the script, and
 * thus its hash in the server's content security policy, stays the same with each release.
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
        const list = Object.values(bundle).find((it) => it.type === 'chunk' && it.name === 'pageFiles')
        if (!list) throw new Error('There is no list of the pages’ files.')
        return html.replace('<script>', `<script data-list="${base}${list.fileName}">`)
      },
    },
  }
}
