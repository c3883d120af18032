import type { Plugin } from 'vite'

const EACH = 'return preloadOnce(seen, dep.href, () => {'
// Where answers vary by origin the import could not use what a bare `fetch` has brought; the link's request is like its own.
const FETCH = `
  if (dep.href === import.meta.url) return;
  if (!isCss) {
    const like = { rel: 'preload', as: 'fetch', crossOrigin: '', href: dep.href };
    document.head.append(Object.assign(document.createElement('link'), like));
    return fetch(dep.href).then((it) => {
      if (!it.ok) throw new Error(it.status + ' ' + dep.href);
      return it.arrayBuffer();
    });
  }`

/**
 * Many browsers never ask again for code whose `import()` or `modulepreload` has failed, nor for the files it shares with
 * other pages. So all files of an import are fetched first, and the browser takes them from its cache once the last has come.
 */
export function fetchFirst(): Plugin {
  let files: string[] = []
  return {
    name: 'fetch-first',
    apply: 'build',
    // After the plugin that takes out the files of imported styles, before the one that lists what each import needs.
    enforce: 'post',
    generateBundle: (_, bundle) => void (files = Object.keys(bundle)),
    config: () => ({
      build: {
        modulePreload: {
          polyfill: false,
          // By itself Vite names no file where an import needs a single one.
          resolveDependencies: (file, needed) => (files.includes(file) ? [...new Set([file, ...needed])] : needed),
        },
      },
    }),
    transform: {
      filter: { id: /vite\/preload-helper/ },
      handler(code) {
        if (!code.includes(EACH)) throw new Error('Vite fetches the files of an import in another way now.')
        return { code: code.replace(EACH, EACH + FETCH), map: null }
      },
    },
  }
}
