import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { closeLayer } from '../../../kit/layers'
import { toast, waitForToastToClose } from '../../../kit/toasts'
import { activePage } from '../../../kit/pages'
import { phone } from '../../../kit/phone/services'
import { RatingBindType } from '../../../types/catalogue'
import { library_commont_list, score_save, upload_file } from '../../../types/endpoints'

const PAGE = 'library/evaluate/index'

/** Opens the form for rating a record's music, and fills in all but the pictures. Uploads wait for `finishUpload`. */
async function openFilledForm() {
  const server = connect()
  signInUser()
  /** Functions that respond to the uploads, in the order of the requests. */
  const uploads: ((response: unknown) => void)[] = []
  server.network.responses = {
    get [upload_file]() {
      return new Promise((resolve) => uploads.push(resolve))
    },
  }
  const { app, tap: tapControl } = await openAppWith(server, PAGE, { id: 7, bindType: RatingBindType.music })
  const page = app.find('.page:not(.covered)')

  /** Taps without waiting for the uploads. */
  async function tap(name: string) {
    await tapControl(name)
    await flushPromises()
  }
  async function finishUpload(index: number, response: unknown) {
    uploads[index]!(response)
    await flushPromises()
  }
  /** Chooses pictures in the phone's picker. Returns the maximum number of pictures that the picker allowed. */
  async function addPictures(...names: string[]) {
    const picker = vi
      .spyOn(phone, 'choosePictures')
      .mockResolvedValue(names.map((name) => new File(['x'], name, { type: 'image/png' })))
    await tap('上传图片')
    return picker.mock.lastCall?.[0]
  }
  const thumbnailCount = () => page.findAll('.picture-adder .view').length

  // The "End" key selects ten points.
  await page.find('[role=slider]').trigger('keydown', { key: 'End' })
  await page.find('textarea').setValue('水声和掌声')
  return { ...server, page, tap, finishUpload, addPictures, thumbnailCount }
}

test('after all uploads, submits a rating once, with the pictures in the order of selection', async () => {
  const { requestsTo, tap, finishUpload, addPictures } = await openFilledForm()
  expect(await addPictures('first', 'second')).toBe(9)
  expect(await addPictures('third')).toBe(7)
  await tap('匿名')
  await tap('发表评价')
  await tap('发表评价')
  await finishUpload(2, { src: '/3' })
  await finishUpload(0, { src: '/1' })
  expect(requestsTo(score_save)).toEqual([])
  expect(toast.value).toEqual({ type: 'loading', message: '上传中' })

  await finishUpload(1, { src: '/2' })
  expect(requestsTo(score_save).map((it) => it.fields)).toEqual([
    {
      uid: '1',
      orderId: '7',
      isOpen: '1',
      isAnonymity: '1',
      scoreList:
        '[{"bindId":0,"bindType":"6","score":10,"scoreType":5,"evaluateText":"","buyShow":""},' +
        '{"bindId":0,"bindType":"6","score":0,"scoreType":6,"evaluateText":"水声和掌声","buyShow":"/1,/2,/3"}]',
    },
  ])
  expect(toast.value?.message).toBe('评价成功')
  expect(activePage.value?.route).not.toBe(PAGE)
})

test.each([
  ['is refused', Response.json({ code: 1, msg: '图片太大' }), '图片太大'],
  ['gets an unreadable response', new Response('<html>'), '网络异常，图片未上传，请重新添加'],
])('if an upload %s, removes the picture and submits the rating only on the next tap', async (_, failure, message) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const { requestsTo, tap, finishUpload, addPictures, thumbnailCount } = await openFilledForm()
  await addPictures('first', 'second')
  await tap('发表评价')
  await finishUpload(0, failure)
  expect([thumbnailCount(), toast.value?.message]).toEqual([1, message])
  await finishUpload(1, { src: '/2' })
  vi.advanceTimersByTime(2000)
  await waitForToastToClose()
  await flushPromises()
  expect([thumbnailCount(), toast.value, requestsTo(score_save)]).toEqual([1, undefined, []])

  await tap('发表评价')
  expect(requestsTo(score_save)[0]!.fields.scoreList).toContain('"buyShow":"/2"')
  vi.useRealTimers()
})

test('retries a picture upload after a dropped response without showing an error', async () => {
  const { requestsTo, tap, finishUpload, addPictures } = await openFilledForm()
  await addPictures('first')
  await tap('发表评价')
  await finishUpload(0, new Response('', { status: 502 }))
  expect(toast.value?.message).not.toBe('文件上传失败')
  await finishUpload(1, { src: '/1' })
  expect(requestsTo(score_save)[0]!.fields.scoreList).toContain('"buyShow":"/1"')
})

test('blocks input while waiting for uploads, until the user cancels the submission with the back key', async () => {
  const { requestsTo, page, tap, finishUpload, addPictures } = await openFilledForm()
  const isInputBlocked = () => page.find('.scroll-box > *').element.hasAttribute('inert')
  await addPictures('first')
  await tap('发表评价')
  await vi.waitFor(() => expect(isInputBlocked()).toBe(true))
  // The back key calls this function.
  closeLayer()
  await vi.waitFor(() => expect(isInputBlocked()).toBe(false))
  await finishUpload(0, { src: '/1' })
  expect(requestsTo(score_save)).toEqual([])

  await page.find('textarea').setValue('水声、掌声和雨')
  await tap('发表评价')
  expect(requestsTo(score_save)[0]!.fields.scoreList).toContain('"evaluateText":"水声、掌声和雨","buyShow":"/1"')
})

test("after a timeout, doesn't mistake another user's identical anonymous rating for the user's own", async () => {
  const { network, requestsTo, tap } = await openFilledForm()
  await tap('匿名')
  network.responses[score_save] = new Response('', { status: 504 })
  // The server returns `uid` 0 for anonymous ratings by other users.
  network.responses[library_commont_list] = [
    { id: 9, uid: 0, isAnonymity: 1, evaluateText: '水声和掌声', musicScore: 10 },
  ]
  await tap('发表评价')
  expect(toast.value?.message).toBe('网络异常，请稍后重试')
  network.responses[score_save] = null
  await tap('发表评价')
  expect([toast.value?.message, requestsTo(score_save).length]).toEqual(['评价成功', 2])
})

test('allows nine pictures, and submits without waiting for the upload of a removed one', async () => {
  const { requestsTo, page, tap, finishUpload, addPictures } = await openFilledForm()
  await addPictures('1', '2', '3', '4', '5', '6', '7', '8', '9')
  expect(page.text()).not.toContain('上传图片')
  for (let index = 0; index < 8; index++) await finishUpload(index, { src: `/${index + 1}` })
  await page.find('[aria-label="删除图片 9"]').trigger('click')
  await tap('发表评价')
  expect(requestsTo(score_save)[0]!.fields.scoreList).toContain('"buyShow":"/1,/2,/3,/4,/5,/6,/7,/8"')
})

test('keeps the form unchanged when the server rejects the rating', async () => {
  const { network, page, tap } = await openFilledForm()
  network.responses[score_save] = Response.json({ code: 1, msg: '评价含有敏感词' })
  await tap('发表评价')
  expect(toast.value?.message).toBe('评价含有敏感词')
  expect([activePage.value?.route, page.find('textarea').element.value]).toEqual([PAGE, '水声和掌声'])
  expect(page.text()).toContain('10分')
  expect(page.text()).toContain('发表评价')
})

test.each([
  ["a record's music", RatingBindType.music, '音乐性评分', '请对唱片音乐性进行评分'],
  ['a version', RatingBindType.version, '唱片版本评分', '请对唱片版本进行评分'],
])('asks for the missing score instead of submitting a rating of %s', async (_, bindType, title, message) => {
  const server = connect()
  const { app } = await openAppWith(server, PAGE, { id: 7, bindType })
  await app.find('.page:not(.covered) .btn.main').trigger('click')
  expect([activePage.value?.title, toast.value?.message, server.requestsTo(score_save)]).toEqual([title, message, []])
})
