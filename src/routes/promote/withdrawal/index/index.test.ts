import { expect, test } from 'vitest'
import { connect, show, signedIn } from '../../../../../tests/support/app'
import { goBack, openPage } from '@/kit/pages'
import { withdraw } from '@/types/endpoints'

const PAGE = 'promote/withdrawal/index/index'

test('a withdrawal that is still under way is not sent again from the same page opened anew', async () => {
  const server = connect()
  signedIn('13800000005')
  const { app, text, tap, press } = await show(server, PAGE)
  const sent = () => server.sentTo(withdraw).length
  let answer = () => {}
  server.line.answers[withdraw] = new Promise<void>((resolve) => (answer = resolve))

  await press('全部提现')
  await tap(/^提现$/)
  await expect.poll(sent).toBe(1)
  goBack()
  openPage(PAGE)
  await expect.poll(text).toContain('正在确认')
  await expect.poll(() => app.find('.page:not(.covered) .money button').exists()).toBe(true)
  await tap('全部提现')
  await tap(/^提现$/)
  answer()
  await server.settled()
  expect(text()).not.toContain('正在确认')
  expect(sent()).toBe(1)
})
