import { expect, test, vi } from 'vitest'
import { importWhenCached } from './appFiles'

test('code that is loaded stays available offline, even if a page that shares its files fails to load', async () => {
  const fetchFile = vi.fn(async () => new Response('', { headers: { 'content-type': 'text/javascript' } }))
  vi.stubGlobal('fetch', fetchFile)
  const importViewer = () => importWhenCached(async () => 'viewer', ['viewer.js', 'popup.js'])
  await importViewer()
  fetchFile.mockRejectedValue(new TypeError('offline'))
  await expect(importWhenCached(async () => 'page', ['page.js', 'popup.js'])).rejects.toThrow('offline')
  expect(await importViewer()).toBe('viewer')
})

test("a retry doesn't wait for a file that another import has requested and that hangs", async () => {
  let isDown = true
  vi.stubGlobal('fetch', (url: string) => {
    if (!isDown) return new Response('', { headers: { 'content-type': 'text/javascript' } })
    return url.endsWith('form.js') ? Promise.reject(new TypeError('offline')) : new Promise(() => {})
  })
  const importForm = () => importWhenCached(async () => 'form', ['form.js', 'fields.js'])
  await expect(importForm()).rejects.toThrow('offline')
  void importWhenCached(async () => 'preloaded page', ['fields.js'])
  isDown = false
  expect(await importForm()).toBe('form')
})
