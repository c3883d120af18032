/** Which file shows a route. The list grows with the app and has a file of its own: the first screen does without it. */
import type { Component } from 'vue'

const files = import.meta.glob<{ default: Component }>([
  '../routes/**/*.vue',
  '!**/parts/**',
  '!../routes/pages/home/index.vue',
])
/** Nothing where a page is still to come. */
export const fileOf = (route: string) => files[`../routes/${route}.vue`]
