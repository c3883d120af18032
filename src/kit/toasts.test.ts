import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { loadIng, msg, toast } from './toasts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a toast covers the loading indicator, which stays until all operations have finished', () => {
  const callback = vi.fn<() => void>()
  const hideUploadIndicator = loadIng('上传中')
  const hideLoadingIndicator = loadIng()
  expect(msg('', callback)).toBe(false)
  expect(toast.value).toEqual({ type: 'loading', message: '加载中' })
  msg('图片过大', callback)
  expect(toast.value).toEqual({ type: 'text', message: '图片过大' })
  expect(callback).toHaveBeenCalledTimes(1)
  vi.runAllTimers()
  hideLoadingIndicator()
  expect(toast.value).toEqual({ type: 'loading', message: '上传中' })
  hideUploadIndicator()
  expect(toast.value).toBeUndefined()
})

test.each([1500, 60_000])(
  'a toast shown in the background, %i ms before the user returns, then stays for two seconds',
  async (millisecondsAway) => {
    const isHidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
    msg('图片未上传')
    await vi.advanceTimersByTimeAsync(millisecondsAway)
    isHidden.mockReturnValue(false)
    document.dispatchEvent(new Event('visibilitychange'))
    await vi.advanceTimersByTimeAsync(1500)
    expect(toast.value?.message).toBe('图片未上传')
    await vi.advanceTimersByTimeAsync(500)
    expect(toast.value).toBeUndefined()
  },
)
