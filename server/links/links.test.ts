import { expect, test } from 'vitest'
import { subjects } from './links'

const sourceTexts = import.meta.glob<string>(['../../src/**/*.{ts,vue}', '!**/*.test.ts', '!**/pageTable.ts'], {
  query: '?raw',
  import: 'default',
  eager: true,
})
/** Returns the route of a page's file; undefined for files that aren't pages. */
const routeOf = (file: string) => /routes\/(?!.*\/parts\/)(.+)\.vue$/.exec(file)?.[1]
const pageRoutes = Object.keys(sourceTexts)
  .map(routeOf)
  .filter((it) => it !== undefined)

test('every page is linked in the app or on the page of links, which has no broken links', () => {
  const routesOnLinkPage = subjects.flatMap(({ links }) => links.map(({ route }) => route.split('?')[0]))
  const isLinkedInApp = (page: string) =>
    Object.entries(sourceTexts).some(
      ([file, text]) => routeOf(file) !== page && new RegExp(`['"]${page}\\b`).test(text),
    )
  expect(pageRoutes.filter((it) => !isLinkedInApp(it) && !routesOnLinkPage.includes(it))).toEqual([])
  expect(routesOnLinkPage.filter((it) => !pageRoutes.includes(it!))).toEqual([])
})

test('every route that the app refers to exists', () => {
  const folders = new Set(pageRoutes.map((it) => it.split('/')[0]!))
  const quotedPaths = Object.values(sourceTexts).flatMap((text) => [...text.matchAll(/'((\w+)(?:\/[\w-]+)+)'/g)])
  const quotedRoutes = quotedPaths.filter(([, , folder]) => folders.has(folder!)).map(([, route]) => route!)
  // `pages/index/index` belongs to the mini program that `FooterCopyright` opens.
  expect([...new Set(quotedRoutes)].filter((it) => !pageRoutes.includes(it) && it !== 'pages/index/index')).toEqual([])
})
