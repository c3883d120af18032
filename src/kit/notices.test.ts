import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { loadIng, msg, notice } from './notices'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a toast replaces the loading indicator, which returns until all tasks are done', () => {
  const then = vi.fn<() => void>()
  const [first, second] = [loadIng('上传中'), loadIng()]
  expect(msg('', then)).toBe(false)
  expect(notice.value).toEqual({ type: 'loading', message: '加载中' })
  msg('图片过大', then)
  expect(notice.value).toEqual({ type: 'text', message: '图片过大' })
  expect(then).toHaveBeenCalledTimes(1)
  vi.runAllTimers()
  second()
  expect(notice.value).toEqual({ type: 'loading', message: '上传中' })
  first()
  expect(notice.value).toBeUndefined()
})

test.each([1500, 60_000])(
  'a toast shown while the app is in the background for %i ms is still visible when the user returns',
  async (away) => {
    const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
    msg('图片未上传')
    await vi.advanceTimersByTimeAsync(away)
    hidden.mockReturnValue(false)
    document.dispatchEvent(new Event('visibilitychange'))
    await vi.advanceTimersByTimeAsync(1500)
    expect(notice.value?.message).toBe('图片未上传')
    await vi.advanceTimersByTimeAsync(500)
    expect(notice.value).toBeUndefined()
  },
)
