import { expect, test, vi } from 'vitest'
import { signInUser } from '../../tests/support/app'
import { showWidget } from '../../tests/support/widget'
import { toast } from '@/kit/toasts'
import { phone } from '@/kit/phone/services'
import { getStorage } from '@/kit/storage'
import { upload_file, user_save } from '@/types/endpoints'
import UpdateUserinfo from './UpdateUserinfo.vue'

test('saves the avatar and the nickname as soon as they are entered; the button retries a failed save before it closes the sheet', async () => {
  const sheet = await showWidget(UpdateUserinfo, { updateInfo: true, updateMobile: true, isUpdate: true })
  signInUser()
  vi.spyOn(phone, 'choosePictures').mockResolvedValue([new File(['picture'], 'me.png', { type: 'image/png' })])
  sheet.network.responses[upload_file] = { src: '/pictures/uploads/me' }
  await sheet.press('上传头像')
  expect(getStorage('userInfo')).toMatchObject({ avatar: '/pictures/uploads/me', nickName: '测试乐迷' })
  expect(toast.value).toBeUndefined()

  sheet.network.isDown = true
  await sheet.fill('昵称', '唱片小满')
  await sheet.settled()
  await sheet.press('我已阅读并同意')
  await sheet.press('保存并继续使用')
  expect(sheet.events()).toEqual([])

  sheet.network.isDown = false
  await sheet.press('保存并继续使用')
  await vi.waitUntil(() => sheet.events().length > 0)
  expect(sheet.events()).toEqual(['closeUpdate', 'updateMobileInfo'])
  expect(getStorage('userInfo')).toMatchObject({ avatar: '/pictures/uploads/me', nickName: '唱片小满' })
  expect(sheet.requestsTo(user_save).at(-1)!.fields).toEqual({ avatar: '/pictures/uploads/me', nickName: '唱片小满' })
})
