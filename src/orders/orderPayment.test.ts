import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { connect, signedIn } from '../../tests/support/app'
import { currentPage, front, goBack, reLaunchTo } from '@/kit/pages'
import { order_check, order_pay } from '@/types/endpoints'
import { useOrderPayment } from './orderPayment'

let line: ReturnType<typeof connect>
let payment: ReturnType<typeof useOrderPayment>
const onResult = vi.fn<(isSuccess: boolean, orderId: string | number) => void>()

beforeEach(() => {
  line = connect()
  signedIn()
  reLaunchTo('pages/about/about')
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
  const page = { setup: () => void (payment = useOrderPayment(onResult)), template: '<i />' }
  mount(page, { global: { provide: { [currentPage as symbol]: front.value } } })
})
afterEach(() => {
  vi.useRealTimers()
  onResult.mockReset()
})

/** Lets time pass in small steps, each with its requests answered. */
async function pass(milliseconds: number) {
  for (let passed = 0; passed < milliseconds; passed += 100) {
    await line.settled()
    await vi.advanceTimersByTimeAsync(100)
  }
  await line.settled()
}
/** The user turns to another app and comes back. */
async function wake() {
  for (const hidden of [true, false]) {
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(hidden)
    document.dispatchEvent(new Event('visibilitychange'))
    await nextTick()
  }
}

test.each([true, false])('after the cashier (paid: %s) the result is told once', async (paid) => {
  void payment.pay('1001')
  await line.settled()
  expect(front.value!.route).toBe('pages/web-view/web-view')
  await line.server.request(front.value!.query.url!, {
    method: 'POST',
    body: new URLSearchParams({ paid: String(paid) }),
  })

  goBack()
  await pass(6000)
  await wake()
  await pass(6000)
  expect(onResult.mock.calls).toEqual([[paid, '1001']])
  expect(payment.held.value).toBeUndefined()
})

test('neither a second tap nor waking up begins anything while the server settles the payment', async () => {
  void payment.pay('1003')
  void payment.pay('1003')
  await pass(900)
  await wake()
  await pass(6000)
  expect(onResult.mock.calls).toEqual([[true, '1003']])
  expect(line.sentTo(order_pay)).toHaveLength(1)
  expect(line.sentTo(order_check)).toHaveLength(3)
})

test('an order whose payment could not start stays held', async () => {
  line.line.down = true
  void payment.pay('1002')
  await pass(1000)
  expect(payment.held.value).toBe('1002')
  line.line.down = false
  void payment.pay('1002')
  await pass(2000)
  expect(onResult.mock.calls).toEqual([[true, '1002']])
})
