import { expect, test, vi } from 'vitest'
import { showWidget } from '../../tests/support/widget'
import { toast } from '@/kit/toasts'
import AgreePop from './AgreePop.vue'

const SCROLL_AREA_HEIGHT = 300

/** Opens the modal with an agreement of this height in pixels. */
async function openAgreement(contentHeight: number) {
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(SCROLL_AREA_HEIGHT)
  vi.spyOn(HTMLElement.prototype, 'scrollHeight', 'get').mockReturnValue(contentHeight)
  const modal = await showWidget(AgreePop, { agreeContent: '<p>交易须知</p>' })
  const scrollTo = async (scrollTop: number) => {
    const scrollArea = modal.app.find('.agree .scroll')
    scrollArea.element.scrollTop = scrollTop
    await scrollArea.trigger('scroll')
  }
  const waitForAcceptance = async () => {
    await vi.waitUntil(() => modal.events().includes('saveAgree'))
    return modal.payloads('saveAgree')?.map((isPermanent) => ({ isPermanent }))
  }
  return {
    ...modal,
    scrollTo,
    waitForAcceptance,
    tapCheckbox: () => modal.app.find('.agree [role="checkbox"]').trigger('click'),
  }
}

test('a long agreement can be accepted only after scrolling to its end, unless the checkbox is ticked', async () => {
  const modal = await openAgreement(1000)
  await modal.tapCheckbox() // ticks it
  await modal.tapCheckbox() // clears it again
  await modal.scrollTo(1000 - SCROLL_AREA_HEIGHT - 50)
  await modal.press('确认')
  expect(toast.value?.message).toBe('请先阅读服务协议')
  await modal.scrollTo(1000 - SCROLL_AREA_HEIGHT)
  await modal.press('确认')
  expect(await modal.waitForAcceptance()).toEqual([{ isPermanent: false }])
})

test('with the checkbox ticked, a long agreement is accepted permanently, and without scrolling', async () => {
  const modal = await openAgreement(1000)
  await modal.tapCheckbox()
  await modal.press('确认')
  expect(await modal.waitForAcceptance()).toEqual([{ isPermanent: true }])
})

test('an agreement that fits the scroll area can be accepted without scrolling', async () => {
  const modal = await openAgreement(SCROLL_AREA_HEIGHT)
  await modal.press('确认')
  expect(await modal.waitForAcceptance()).toEqual([{ isPermanent: false }])
})
