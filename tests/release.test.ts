import { expect, test } from 'vitest'
import { cutLine, front, usePhone } from './support/browser'

const openPhone = usePhone()

const ABOUT = /assets\/about/

test('a page that a lost line kept away comes with the next try', async () => {
  const phone = await openPhone()
  const mend = await cutLine(phone, ABOUT)
  await phone.evaluate(() => (location.hash = '#/pages/about/about'))
  await front(phone).getByText('加载失败').waitFor()
  mend()
  await front(phone).getByRole('button', { name: '重试' }).click()
  await front(phone).getByText('服务热线').waitFor()
})

test('a question that a lost line kept away comes once the line is back', async () => {
  const phone = await openPhone('', '13900000060')
  const mend = await cutLine(phone, /AppDialogs/)
  await phone.evaluate(() => (location.hash = '#/mine/set/index'))
  await front(phone).getByRole('button', { name: '退出登录' }).click()
  await phone.getByText('加载中').waitFor()
  mend()
  await phone.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await front(phone).getByRole('button', { name: '退出登录' }).waitFor()
})

test('a page whose file a new release has replaced comes with that release', async () => {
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
  await phone.route(ABOUT, (route) => route.fulfill({ status: 404 }))
  await phone.route(/:\d+\/$/, async (route) => {
    const page = await (await route.fetch()).text()
    await route.fulfill({ body: page.replace(/index-[\w-]+\.js/, 'index-next.js') })
  })
  await phone.evaluate(() => (location.hash = '#/pages/about/about'))
  const prompt = phone.getByRole('dialog', { name: '更新提示' })
  await prompt.waitFor()
  await phone.unrouteAll({ behavior: 'ignoreErrors' })
  await prompt.getByRole('button', { name: '确定' }).click()
  await front(phone).getByText('服务热线').waitFor()
})
