import { expect, test } from 'vitest'
import { usePhone } from './support/browser'

const openPhone = usePhone()

/** The app, open for a while, before a page whose file can't be had any more. */
async function openLostPage(change = (page: string) => page) {
  const phone = await openPhone()
  // What asks questions is fetched once the app has come to rest.
  const fetched = () =>
    phone.evaluate(() =>
      performance
        .getEntriesByType('resource')
        .map((it) => it.name)
        .join(),
    )
  await expect.poll(fetched).toMatch(/AppDialogs.*js/)
  await phone.route(/assets\/about/, (route) => route.fulfill({ status: 404 }))
  await phone.route(/:\d+\/$/, async (route) => route.fulfill({ body: change(await (await route.fetch()).text()) }))
  await phone.evaluate(() => (location.hash = '#/pages/about/about'))
  const front = phone.locator('.page:not(.covered)')
  await front.getByText('加载失败').waitFor()
  return { phone, front }
}

test('a page that a lost line kept away comes with the next try', async () => {
  const { phone, front } = await openLostPage()
  await phone.unrouteAll({ behavior: 'ignoreErrors' })
  await front.getByRole('button', { name: '重试' }).click()
  await front.getByText('服务热线').waitFor()
})

test('a page whose file a new release has replaced comes with that release', async () => {
  const { phone, front } = await openLostPage((page) => page.replace(/index-[\w-]+\.js/, 'index-next.js'))
  const prompt = phone.getByRole('dialog', { name: '更新提示' })
  await prompt.waitFor()
  await phone.unrouteAll({ behavior: 'ignoreErrors' })
  await prompt.getByRole('button', { name: '确定' }).click()
  await front.getByText('服务热线').waitFor()
})
