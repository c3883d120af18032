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

test('each page is found from another one or on the page of links, and no link leads nowhere', () => {
  const linked = subjects.flatMap(({ links }) => links.map(({ to }) => to.split('?')[0]))
  const isNamed = (page: string) =>
    Object.entries(sources).some(([file, text]) => routeOf(file) !== page && new RegExp(`['"]${page}\\b`).test(text))
  expect(pages.filter((it) => !isNamed(it) && !linked.includes(it))).toEqual([])
  expect(linked.filter((it) => !pages.includes(it!))).toEqual([])
})
