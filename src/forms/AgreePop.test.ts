import { expect, test, vi } from 'vitest'
import { showWidget } from '../../tests/support/widget'
import { toast } from '@/kit/toasts'
import AgreePop from './AgreePop.vue'

/** Opens an agreement in a scroll area of 300 px height. */
async function openAgreement(contentHeight: number) {
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(300)
  vi.spyOn(HTMLElement.prototype, 'scrollHeight', 'get').mockReturnValue(contentHeight)
  const sheet = await showWidget(AgreePop, { agreeContent: '<p>交易须知</p>' })
  const scrollTo = async (scrollTop: number) => {
    const box = sheet.app.find('.agree .scroll')
    box.element.scrollTop = scrollTop
    await box.trigger('scroll')
  }
  const waitForAcceptance = async () => {
    await vi.waitUntil(() => sheet.events().includes('saveAgree'))
    return sheet.payloads('saveAgree')
  }
  return {
    ...sheet,
    scrollTo,
    waitForAcceptance,
    tapCheckbox: () => sheet.app.find('.agree [role="checkbox"]').trigger('click'),
  }
}

test('with the checkbox cleared, a long agreement can be accepted only after scrolling to its end', async () => {
  const sheet = await openAgreement(1000)
  await sheet.tapCheckbox()
  await sheet.tapCheckbox()
  await sheet.scrollTo(650)
  await sheet.press('确认')
  expect(toast.value?.message).toBe('请先阅读服务协议')
  await sheet.scrollTo(700)
  await sheet.press('确认')
  expect(await sheet.waitForAcceptance()).toEqual([false])
})

test('with the checkbox ticked, a long agreement is accepted permanently, and without scrolling', async () => {
  const sheet = await openAgreement(1000)
  await sheet.tapCheckbox()
  await sheet.press('确认')
  expect(await sheet.waitForAcceptance()).toEqual([true])
})

test('an agreement that fits its box can be accepted without scrolling', async () => {
  const sheet = await openAgreement(300)
  await sheet.press('确认')
  expect(await sheet.waitForAcceptance()).toEqual([false])
})
