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
