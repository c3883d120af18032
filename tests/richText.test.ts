import { expect, test } from 'vitest'
import { usePhone } from './support/browser'

const openPhone = usePhone()

const HOSTILE_HTML = `
  <p data-v-1f2e3d4c style="position: fixed; inset: 0; text-align: center">文字</p>
  <p style="text-indent: 900px; text-decoration: underline 900px">越界</p><img src="data:image/svg+xml,<svg/>">
  <img src="x" onerror="window.harmed = true"><script>window.harmed = true</script>
  <svg onload="window.harmed = true"></svg><iframe srcdoc="<script>top.harmed = true</script>"></iframe>
  <a href="javascript:window.harmed = true">链接</a><form action="/x"><input name="q"></form>`

test('HTML written by users can neither run scripts nor cover other content', async () => {
  const phone = await openPhone()
  await phone.route('**/api/aboutAs', (route) => route.fulfill({ json: { code: 0, data: { aboutAs: HOSTILE_HTML } } }))
  await phone.goto('/#/pages/about/about')
  const richText = phone.locator('.rich-text')
  await richText.getByText('链接').click()
  const centredStyle = await richText.getByText('文字').evaluate((it) => {
    const { position, textAlign } = getComputedStyle(it)
    return { position, textAlign }
  })
  expect(centredStyle).toEqual({ position: 'static', textAlign: 'center' })
  const underlinedStyle = await richText.getByText('越界').evaluate((it) => {
    const { textIndent, textDecorationLine, textDecorationThickness } = getComputedStyle(it)
    return { textIndent, textDecorationLine, textDecorationThickness }
  })
  expect(underlinedStyle).toEqual({
    textIndent: '0px',
    textDecorationLine: 'underline',
    textDecorationThickness: 'auto',
  })
  expect(await richText.locator('a, script, iframe, svg, form, input, [src^="data:"], [data-v-1f2e3d4c]').count()).toBe(
    0,
  )
  expect(await phone.evaluate(() => 'harmed' in window)).toBe(false)
})
