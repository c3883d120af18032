import { expect, test } from 'vitest'
import { usePhone } from './support/browser'

const openPhone = usePhone()

const hostile = `
  <p data-v-1f2e3d4c style="position: fixed; inset: 0; text-align: center">文字</p>
  <img src="x" onerror="window.harmed = true"><script>window.harmed = true</script>
  <svg onload="window.harmed = true"></svg><iframe srcdoc="<script>top.harmed = true</script>"></iframe>
  <a href="javascript:window.harmed = true">链接</a><form action="/x"><input name="q"></form>`

test('what people write is shown, but can neither run nor cover anything', async () => {
  const phone = await openPhone()
  await phone.route('**/api/aboutAs', (route) => route.fulfill({ json: { code: 0, data: { aboutAs: hostile } } }))
  await phone.goto('/#/pages/about/about')
  const text = phone.locator('.rich-text')
  await text.getByText('链接').click()
  expect(
    await text.locator('p').evaluate((it) => [getComputedStyle(it).position, getComputedStyle(it).textAlign]),
  ).toEqual(['static', 'center'])
  expect(await text.locator('a, script, iframe, svg, form, input, [data-v-1f2e3d4c]').count()).toBe(0)
  expect(await phone.evaluate(() => 'harmed' in window)).toBe(false)
})
