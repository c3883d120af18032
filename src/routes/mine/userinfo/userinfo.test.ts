import { beforeEach, expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { toast } from '@/kit/toasts'
import { phone } from '@/kit/phone/services'
import { activePage, goBack, openPage } from '@/kit/pages'
import { updateUser, saveAccount } from '@/kit/signIn'
import { getStorage } from '@/kit/storage'
import type { UserProfile } from '@/types/account'
import { upload_file, user_info, user_save } from '@/types/endpoints'

const storedProfile: UserProfile = {
  avatar: '/old.png',
  nickName: '林',
  mobile: '13800000001',
  gender: 2,
  cardNo: '110101199001010011',
  shopImg: '/cover.png',
  brief: '<p>听</p>',
  params: JSON.stringify({ musicType: [{ dictName: 'R&B', dictValue: '7', remark: 'R&amp;B &amp; Soul', id: 7 }] }),
}
let connection: ReturnType<typeof connect>
beforeEach(() => {
  connection = connect()
  signInUser()
  connection.network.responses[user_info] = storedProfile
})
const openProfile = () => openAppWith(connection, 'mine/userinfo/userinfo')

test("saves fields that aren't in the form unchanged, and decodes HTML entities in the saved music types", async () => {
  const page = await openProfile()
  const name = page.app.find<HTMLInputElement>('.page:not(.covered) input')
  await name.setValue(' ')
  await page.press('确定')
  expect(toast.value?.message).toBe('请输入昵称')
  expect(connection.requestsTo(user_save)).toEqual([])
  await name.setValue('林中唱机')
  await page.press('确定')
  const { params, ...sentFields } = connection.requestsTo(user_save)[0]!.fields
  const { params: _, ...others } = storedProfile
  expect(sentFields).toEqual({ ...others, nickName: '林中唱机', gender: '2' })
  expect(JSON.parse(params!)).toEqual({
    musicType: [{ dictName: 'R&B', dictValue: '7', remark: 'R&B & Soul', id: 7 }],
  })
  expect(getStorage('userInfo')).toMatchObject({ nickName: '林中唱机' })
  expect(activePage.value?.route).not.toBe('mine/userinfo/userinfo')
})

test("waits for the avatar upload before saving, and doesn't save if the upload fails", async () => {
  const page = await openProfile()
  vi.spyOn(phone, 'choosePictures').mockResolvedValue([new File(['picture'], 'me.png', { type: 'image/png' })])
  /** Taps 确定 while the upload is in flight. Returns the function that responds to the upload. */
  const startUploadAndSave = async () => {
    let respondToUpload: (response: unknown) => void
    connection.network.responses[upload_file] = new Promise((resolve) => (respondToUpload = resolve))
    void page.tap(/头像/)
    await vi.waitFor(() => expect(connection.requestsTo(upload_file)).not.toEqual([]))
    void page.tap('确定')
    return respondToUpload!
  }
  const respondToFirstUpload = await startUploadAndSave()
  respondToFirstUpload(new Response('', { status: 500 }))
  await page.rendered()
  expect(toast.value?.message).toBe('文件上传失败')
  expect(connection.requestsTo(user_save)).toEqual([])
  connection.sentRequests.splice(0)
  const respondToSecondUpload = await startUploadAndSave()
  respondToSecondUpload({ src: '/new.png' })
  await page.rendered()
  expect(connection.requestsTo(user_save)[0]!.fields.avatar).toBe('/new.png')
})

test('shows a phone number bound on another page after returning to the form', async () => {
  connection.network.responses[user_info] = { ...storedProfile, mobile: '' }
  updateUser({ mobile: '' })
  const page = await openProfile()
  expect(page.readText()).toContain('立即获取')
  // Opens the binding page directly, so that only `onShow` can update the form, not the callback of 立即获取.
  openPage('topic/bind/index')
  await page.rendered()
  updateUser({ mobile: '13900000009' })
  goBack()
  await page.rendered()
  expect(page.readText()).toContain('13900000009')
})

test('loads the profile of the other account after the user has bound a phone number that belongs to it', async () => {
  const page = await openProfile()
  openPage('topic/bind/index')
  await page.rendered()
  saveAccount({ id: 77, mobile: '13900000009', token: 'user-13900000009' })
  connection.network.responses[user_info] = { ...storedProfile, nickName: '山中唱机' }
  goBack()
  await page.rendered()
  await page.press('确定')
  expect(connection.requestsTo(user_save)[0]!.fields.nickName).toBe('山中唱机')
})

test("shows no form when the profile fails to load, so that saving can't overwrite it", async () => {
  connection.network.responses[user_info] = new Response('', { status: 504 })
  const page = await openProfile()
  expect(page.readText()).not.toContain('确定')
  connection.network.responses[user_info] = storedProfile
  await page.press('重试')
  expect(page.readText()).toContain('确定')
})
