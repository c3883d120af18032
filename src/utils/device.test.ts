import { afterEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { phone } from '@/kit/phone/services'
import { choosePlace } from './device'

afterEach(() => void vi.restoreAllMocks())

test.each([true, false])(
  "asks for permission when the map can't access the location, and opens the map again if granted: %s",
  async (isGranted) => {
    const place = { name: '唱针大厦', address: '上海市静安区示例路 8 号' }
    const choosePlaceSpy = vi.spyOn(phone, 'choosePlace').mockResolvedValue(place).mockResolvedValueOnce('not-allowed')
    vi.spyOn(phone, 'openLocationSettings').mockResolvedValue(isGranted)
    const chosenPlace = choosePlace()
    await vi.waitFor(() => expect(dialogs[0]?.title).toBe('是否授权当前位置'))
    dialogs[0]!.answer(true)
    expect(await chosenPlace).toEqual(isGranted ? place : undefined)
    expect(choosePlaceSpy).toHaveBeenCalledTimes(isGranted ? 2 : 1)
  },
)
