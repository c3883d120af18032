import type { Plugin } from 'vite'

/** Each `import()` of the built app brings its files by `src/kit/appFiles.ts`, not in Vite's own way. */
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
      handler: () => ({ code: `export { bring as __vitePreload } from '/src/kit/appFiles.ts'`, map: null }),
    },
  }
}
