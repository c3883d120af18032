import { expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { phone } from '@/kit/phone/services'
import { authentication_save } from '@/types/endpoints'

test('resubmitting after a dropped response shows the first application as under review, unchanged', async () => {
  const line = connect()
  signInUser('13911110007')
  vi.spyOn(phone, 'choosePictures').mockResolvedValue([new File(['x'], 'card.png', { type: 'image/png' })])
  const page = await openAppWith(line, 'auth/auth/index', { type: 1 })
  const fields = () => page.app.findAll<HTMLInputElement>('.page:not(.covered) fieldset input')
  for (const [at, text] of ['沈小满', '13911110007', 'a@b.cn', '13911110008'].entries())
    await fields()[at]!.setValue(text)
  await page.press(/身份证明/)
  const send = async () => {
    await page.app.find('.page:not(.covered) form').trigger('submit')
    await page.rendered()
  }

  // The request arrives, but its response is dropped, and the app can't check the result either.
  const ask = fetch
  vi.stubGlobal('fetch', async (...words: Parameters<typeof fetch>) => {
    const answer = await ask(...words)
    line.network.isDown ||= String(words[0]).includes(authentication_save)
    if (line.network.isDown) throw new TypeError('lost')
    return answer
  })
  await send()
  expect(fields()[0]!.element.value).toBe('沈小满')
  vi.stubGlobal('fetch', ask)
  line.network.isDown = false
  await fields()[0]!.setValue('沈大满')
  await send()
  expect(page.readText()).toContain('认证审核中')
  expect(fields()[0]!.element.value).toBe('沈小满')
})
