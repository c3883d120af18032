/**
 * Maps routes to page components. Loaded separately, because the list grows with the app and the first screen doesn't
 * need it.
 */
import type { Component } from 'vue'

const pageLoaders = import.meta.glob<{ default: Component }>([
  '../routes/**/*.vue',
  '!**/parts/**',
  '!../routes/pages/home/index.vue',
])
/** Returns undefined for a page that isn't implemented yet. */
export const findPageLoader = (route: string) => pageLoaders[`../routes/${route}.vue`]
