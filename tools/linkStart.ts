import type { Plugin } from 'vite'

/** Who starts with a link needs the list of the pages' files too: it then comes beside the app's code, not after it. */
export function linkStart(): Plugin {
  let base = '/'
  return {
    name: 'link-start',
    apply: 'build',
    configResolved: (config) => void (base = config.base),
    transformIndexHtml: {
      order: 'post',
      handler(_, { bundle = {} }) {
        const list = Object.values(bundle).find((it) => it.type === 'chunk' && it.name === 'pageFiles')
        if (!list) throw new Error('There is no list of the pages’ files.')
        const hint = `{ rel: 'preload', as: 'fetch', crossOrigin: '', href: '${base}${list.fileName}' }`
        const children = `if (location.hash.length > 2) document.head.append(Object.assign(document.createElement('link'), ${hint}))`
        return [{ tag: 'script', children, injectTo: 'head' }]
      },
    },
  }
}
