import { expect, inject, test } from 'vitest'
import { usePhone } from './support/browser'

const openPhone = usePhone()

test('the cashier takes a payment inside the app, and one step back leaves it', async () => {
  const phone = await openPhone()
  const ask = async <Answer>(path: string, form: Record<string, string>) => {
    const answer = await phone.request.post(new URL(path, inject('site')).href, {
      form,
      headers: { authorityToken: 'user-13800000001' },
    })
    return ((await answer.json()) as { data: Answer }).data
  }
  const id = await ask<string>('/api/rrLogs/rechargeDecision', { money: '200' })
  const { payUrl } = await ask<{ payUrl: string }>('/api/members/weixin/pay', { id, status: '4' })

  await phone.goto(`${inject('site')}#/pages/web-view/web-view?${new URLSearchParams({ url: payUrl })}`)
  await phone.getByRole('heading', { name: '收银台' }).waitFor()
  const cashier = phone.frameLocator('iframe')
  await cashier.getByText('200.00').waitFor()
  await cashier.getByRole('button', { name: '支付' }).click()
  await phone.getByRole('heading', { name: '支付成功' }).waitFor()

  // The frame has left an entry of its own in the browser's history.
  await phone.getByRole('button', { name: '返回' }).click()
  await phone.waitForURL('**/#/pages/home/index')
  expect(await phone.locator('iframe').count()).toBe(0)
  expect(await ask('/api/rrLogs/check', { logsId: id })).toEqual({ isSuccess: true })
})
