import { expect, test } from 'vitest'
import { subjects } from './links'

const sources = import.meta.glob<string>(['../../src/**/*.{ts,vue}', '!**/*.test.ts', '!**/pageTable.ts'], {
  query: '?raw',
  import: 'default',
  eager: true,
})
const routeOf = (file: string) => /routes\/(?!.*\/parts\/)(.+)\.vue$/.exec(file)?.[1]
const pages = Object.keys(sources)
  .map(routeOf)
  .filter((it) => it !== undefined)

test('every page is linked from another page or from the links page, and no link is broken', () => {
  const linkedPages = subjects.flatMap(({ links }) => links.map(({ route }) => route.split('?')[0]))
  const isNamed = (page: string) =>
    Object.entries(sources).some(([file, text]) => routeOf(file) !== page && new RegExp(`['"]${page}\\b`).test(text))
  expect(pages.filter((it) => !isNamed(it) && !linkedPages.includes(it))).toEqual([])
  expect(linkedPages.filter((it) => !pages.includes(it!))).toEqual([])
})

test('every route that the app refers to exists', () => {
  const folders = new Set(pages.map((it) => it.split('/')[0]!))
  const quotedPaths = Object.values(sources).flatMap((text) => [...text.matchAll(/'((\w+)(?:\/[\w-]+)+)'/g)])
  const routes = quotedPaths.filter(([, , folder]) => folders.has(folder!)).map(([, route]) => route!)
  // `pages/index/index` belongs to the mini program that `FooterCopyright` opens.
  expect([...new Set(routes)].filter((it) => !pages.includes(it) && it !== 'pages/index/index')).toEqual([])
})
