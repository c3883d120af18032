import type { Plugin } from 'vite'

/** Tells the script of `index.html` where the list of the pages' files is. Its text stays the same with each release. */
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
