import type { Plugin } from 'vite'

/**
 * Makes each `import()` of the built app load its files through `src/kit/appFiles.ts` instead of Vite's own preload
 * helper.
 */
export function fetchFirst(): Plugin {
  let files: string[] = []
  return {
    name: 'fetch-first',
    apply: 'build',
    // Runs after the plugin that removes the files of imported styles, and before the one that lists the files of each
    // import.
    enforce: 'post',
    generateBundle: (_, bundle) => void (files = Object.keys(bundle)),
    config: () => ({
      build: {
        modulePreload: {
          polyfill: false,
          // By default Vite lists no files for an import that needs only one.
          resolveDependencies: (file, dependencies) =>
            files.includes(file) ? [...new Set([file, ...dependencies])] : dependencies,
        },
      },
    }),
    transform: {
      filter: { id: /vite\/preload-helper/ },
      handler: () => ({ code: `export { importWhenCached as __vitePreload } from '/src/kit/appFiles.ts'`, map: null }),
    },
  }
}
