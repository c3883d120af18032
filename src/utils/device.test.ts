import { afterEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { phone } from '@/kit/phone/services'
import { choosePlace } from './device'

afterEach(() => void vi.restoreAllMocks())

test.each([
  ['opens the map again when the user grants the location permission', true],
  ['returns no place when the user denies the location permission', false],
])('choosePlace %s', async (_, isGranted) => {
  const place = { name: '唱针大厦', address: '上海市静安区示例路 8 号' }
  const openMap = vi.spyOn(phone, 'choosePlace').mockResolvedValueOnce('not-allowed').mockResolvedValue(place)
  vi.spyOn(phone, 'openLocationSettings').mockResolvedValue(isGranted)
  const chosenPlace = choosePlace()
  await vi.waitFor(() => expect(dialogs[0]?.title).toBe('是否授权当前位置'))
  dialogs[0]!.answer(true)
  expect(await chosenPlace).toEqual(isGranted ? place : undefined)
  expect(openMap).toHaveBeenCalledTimes(isGranted ? 2 : 1)
})
