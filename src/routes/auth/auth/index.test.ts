import { expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { phone } from '@/kit/phone/services'
import { CertificationType } from '@/types/certification'

test('after a dropped response, resubmitting with another name shows the first application, which is under review', async () => {
  const connection = connect()
  signInUser('13911110007')
  vi.spyOn(phone, 'choosePictures').mockResolvedValue([new File(['x'], 'card.png', { type: 'image/png' })])
  const page = await openAppWith(connection, 'auth/auth/index', { type: CertificationType.artist })
  const inputs = () => page.app.findAll<HTMLInputElement>('.page:not(.covered) fieldset input')
  const nameInput = () => inputs()[0]!
  const [name, mobile, mail, brokerPhone] = ['沈小满', '13911110007', 'a@b.cn', '13911110008']
  for (const [index, text] of [name, mobile, mail, brokerPhone].entries()) await inputs()[index]!.setValue(text)
  await page.press(/身份证明/)
  const submit = async () => {
    await page.app.find('.page:not(.covered) form').trigger('submit')
    await page.rendered()
  }

  // The server saves the application, but the app gets no responses.
  connection.network.droppedPath = 'all'
  await submit()
  expect(nameInput().element.value).toBe(name)

  connection.network.droppedPath = undefined
  await nameInput().setValue('沈大满')
  await submit()
  expect(page.readText()).toContain('认证审核中')
  expect(nameInput().element.value).toBe(name)
})
