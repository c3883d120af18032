import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { Accounts, SAMPLE_MOBILE } from '../../../../server/users/accounts'
import { call } from '@/kit/http'
import { toast } from '@/kit/toasts'
import { activePage, goBack, openPage, type Query } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import type { ChosenRecord } from '@/types/catalogueForms'
import { news_info, news_list, news_save, upload_file } from '@/types/endpoints'
import { ContentReviewState } from '@/types/contributions'
import { type GoodsCategory, NewsKind, WantedType } from '@/types/news'

const { id: uid } = new Accounts().findOrCreateByMobile(SAMPLE_MOBILE)
async function openForm(query: Query) {
  const connection = connect()
  signInUser(SAMPLE_MOBILE, { id: uid })
  const page = { ...connection, ...(await openAppWith(connection, 'myPost/article/index', query)) }
  const title = () => page.app.find<HTMLInputElement>('input[aria-label=标题]')
  const body = () => page.app.find('.page:not(.covered) [role=textbox]').element
  /** Sets the exposed fields of the form, as the picker pages do. */
  async function pick(fields: { recordObj?: ChosenRecord; isUpdateTitle?: true; params?: GoodsCategory }) {
    Object.assign(activePage.value!.exposed!, fields)
    await page.rendered()
  }
  const submit = () => page.press('完成')
  const savedDrafts = () => page.requestsTo(news_save).map(({ fields }) => fields)
  return { ...page, title, body, pick, submit, savedDrafts }
}
/** One of the categories of the exploration section, which are article types of their own. */
const EXPLORATION_TYPE = 5

test('selecting a record fills in title and cover; a title that the user types afterwards is kept', async () => {
  const { title, body, pick, submit, savedDrafts, press, rendered } = await openForm({
    type: NewsKind.calendar,
    dateTime: '2027-02-03',
  })
  await submit()
  expect(toast.value?.message).toBe('请选择唱片')
  const fieldMap = { chineseName: '潮汐', englishName: 'Tide' }
  await pick({ recordObj: { id: 5, title: 'Marée', pic: '/a.jpg', fieldMap }, isUpdateTitle: true })
  expect(title().element.value).toBe('Marée/潮汐/Tide')
  await title().setValue('我的标题')
  await press(/唱片名称/)
  goBack()
  await rendered()
  expect(title().element.value).toBe('我的标题')
  // A version without a picture keeps the current cover.
  await pick({ recordObj: { id: 205, title: 'Marée LP' }, isUpdateTitle: true })
  expect(title().element.value).toBe('Marée LP')
  await title().setValue('我的标题')
  body().innerHTML = '<p>第一次听</p>'
  await submit()
  expect(savedDrafts()).toEqual([
    {
      type: NewsKind.calendar,
      title: '我的标题',
      pic: '/a.jpg',
      details: expect.stringContaining('第一次听'),
      isAnonymous: 0,
      recordLibraryId: 205,
      releaseTime: '2027-02-03',
    },
  ])
})

test('waits for the upload of a new cover before saving an article', async () => {
  const { network, title, body, press, tap, savedDrafts, rendered } = await openForm({ type: EXPLORATION_TYPE })
  await title().setValue('三城')
  body().innerHTML = '<p>三城</p>'
  vi.spyOn(phone, 'choosePictures').mockResolvedValue([new File(['x'], 'cover.png', { type: 'image/png' })])
  network.responses[upload_file] = { src: '/old.png' }
  await press('上传封面图')
  let finishUpload!: (picture: { src: string }) => void
  network.responses[upload_file] = new Promise((resolve) => (finishUpload = resolve))
  void tap('更换封面图')
  await flushPromises()
  void tap('完成')
  await flushPromises()
  expect(savedDrafts()).toEqual([])
  finishUpload({ src: '/new.png' })
  await rendered()
  expect(savedDrafts()).toMatchObject([{ pic: '/new.png' }])
})

test('requires a category, title and text for music news, and sends only the selected categories', async () => {
  const { title, body, press, submit, savedDrafts } = await openForm({ type: NewsKind.musicNews })
  const expectErrorOnSubmit = async (text: string) => {
    await submit()
    expect(toast.value?.message).toBe(text)
  }
  await expectErrorOnSubmit('请至少选择一种资讯分类')
  await press('语种')
  await expectErrorOnSubmit('请选择语种')
  await press('语种')
  await press('音乐类型')
  await expectErrorOnSubmit('请选择音乐类型')
  await press(/请选择音乐类型/)
  await press('摇滚/Rock')
  await expectErrorOnSubmit('请输入标题')
  await title().setValue('巡演')
  await expectErrorOnSubmit('请输入内容')
  body().innerHTML = '<p>三城</p>'
  await submit()
  const [savedDraft] = savedDrafts()
  expect(Object.keys(savedDraft!).sort()).toEqual(['details', 'isAnonymous', 'musicType', 'title', 'type'])
})

test('submitting a wanted post again after a dropped response creates no duplicate, and saves the latest changes', async () => {
  const { app, title, body, pick, submit, network, savedDrafts } = await openForm({
    type: NewsKind.wanted,
    purchaseType: WantedType.merchandise,
  })
  const goodsCategory = { cateName: '唱臂', categoryId: 3 }
  await pick({ params: goodsCategory })
  await title().setValue('找一只唱臂')
  const priceInput = app.find('input[aria-label=期望价格]')
  await priceInput.setValue(' ')
  await submit()
  expect(toast.value?.message).toBe('请填写你的期望价格')
  await priceInput.setValue('300')
  body().innerHTML = '<p>九寸</p>'

  // The request reaches the server, but the response is dropped.
  network.droppedPath = 'all'
  await submit()
  expect(toast.value?.message).toContain('网络异常')
  network.droppedPath = undefined

  await title().setValue('找一只九寸唱臂')
  await submit()
  expect(toast.value?.message).toBe('发布成功')
  expect(savedDrafts().at(-1)).toMatchObject({
    id: expect.any(Number),
    productCategory: JSON.stringify(goodsCategory),
    state: ContentReviewState.accepted,
  })
  const response = await call('GET', news_list, { type: NewsKind.wanted, uid, page: 1, limit: 50 })
  const titles = response.ok ? response.data?.map((it) => it.title) : []
  // The second title is a sample post of the same user.
  expect(titles?.filter((it) => it.startsWith('找一只'))).toEqual(['找一只九寸唱臂', '找一只旧的木唱片箱'])
})

test('shows no form if the article fails to load; after a retry, submitting it without edits sends it unchanged', async () => {
  const { network, readText, press, rendered, savedDrafts, submit } = await openForm({ type: EXPLORATION_TYPE })
  network.responses[news_info] = new Response('', { status: 502 })
  // JavaScript numbers can't hold all digits of this id.
  const id = '1780000000000000123'
  openPage('myPost/article/index', { type: EXPLORATION_TYPE, id, isEdit: true })
  await rendered()
  expect(readText()).not.toContain('标题')
  const storedArticle = {
    id,
    title: '旧文',
    pic: '/b.jpg',
    details: '<p>正文</p>',
    type: EXPLORATION_TYPE,
    releaseTime: '2026-01-02',
    isAnonymous: 1,
  }
  network.responses[news_info] = storedArticle
  await press(/重试/)
  await submit()
  expect(savedDrafts()).toEqual([{ ...storedArticle, details: expect.stringContaining('正文') }])
})
