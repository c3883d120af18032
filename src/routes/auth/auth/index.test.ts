import { expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { phone } from '@/kit/phone/services'
import { authentication_save } from '@/types/endpoints'

test('after a dropped response, resubmitting a changed application shows the first one, which is under review', async () => {
  const connection = connect()
  signInUser('13911110007')
  vi.spyOn(phone, 'choosePictures').mockResolvedValue([new File(['x'], 'card.png', { type: 'image/png' })])
  const page = await openAppWith(connection, 'auth/auth/index', { type: 1 })
  const fields = () => page.app.findAll<HTMLInputElement>('.page:not(.covered) fieldset input')
  for (const [index, text] of ['沈小满', '13911110007', 'a@b.cn', '13911110008'].entries())
    await fields()[index]!.setValue(text)
  await page.press(/身份证明/)
  const send = async () => {
    await page.app.find('.page:not(.covered) form').trigger('submit')
    await page.rendered()
  }

  // The server saves the application, but the response is dropped, and the requests that check the result fail too.
  const originalFetch = fetch
  vi.stubGlobal('fetch', async (...args: Parameters<typeof fetch>) => {
    const response = await originalFetch(...args)
    connection.network.isDown ||= String(args[0]).includes(authentication_save)
    if (connection.network.isDown) throw new TypeError('no connection')
    return response
  })
  await send()
  expect(fields()[0]!.element.value).toBe('沈小满')
  vi.stubGlobal('fetch', originalFetch)
  connection.network.isDown = false
  await fields()[0]!.setValue('沈大满')
  await send()
  expect(page.readText()).toContain('认证审核中')
  expect(fields()[0]!.element.value).toBe('沈小满')
})
