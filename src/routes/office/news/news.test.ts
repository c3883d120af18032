import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Accounts, SAMPLE_MOBILE } from '../../../../server/users/accounts'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage, goBack, openPage } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import type { VideoUpload } from '@/kit/phone/shell'
import {
  moments_list,
  moments_save,
  topic_list,
  topic_save,
  upload_file,
  vod_play_info,
  vod_upload_auth,
} from '@/types/endpoints'
import { MomentType } from '@/types/moments'
import type { PostFields } from './parts/postFields'

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
afterEach(() => void vi.useRealTimers().restoreAllMocks())

const { id: userId } = new Accounts().findOrCreateByMobile(SAMPLE_MOBILE)
const COMPOSER_ROUTE = 'office/news/news'
/** Choices after a tap on 上传图片或视频. */
const MEDIA_CHOICE = { picture: 0, video: 1 }
const rejection = (msg: string) => Response.json({ code: 1, msg })
/** Resolves to the value after a second. */
const respondLater = <Value>(value: Value) => new Promise<Value>((resolve) => setTimeout(resolve, 1000, value))

/** Opens the composer with a text and a category. `query` overrides the defaults. */
async function openComposer(query = {}, text = '<p>第二面</p>', connection = connect()) {
  signInUser(SAMPLE_MOBILE, { id: userId })
  const opened = await openAppWith(connection, COMPOSER_ROUTE, {
    newsType: MomentType.post,
    treeId: 1,
    treeTitle: '闲聊',
    ...query,
  })
  const page = opened.app.find('.page:not(.covered)')
  page.find('[role=textbox]').element.innerHTML = text
  await flushPromises()

  const sentPosts = () => connection.requestsTo(moments_save).map(({ fields }) => fields)
  /** Sets form fields as the picker pages do. */
  const choose = (fields: Partial<PostFields>) => void Object.assign(activePage.value!.exposed!, fields)
  /** Advances the time second by second, so that upload polling can run. */
  async function wait(seconds: number) {
    for (let second = 0; second < seconds; second++) {
      vi.advanceTimersByTime(1000)
      await connection.settled()
    }
  }
  async function addVideo() {
    vi.spyOn(phone, 'chooseVideo').mockResolvedValue(new File(['x'], '第一面.mp4'))
    await opened.press('上传图片或视频')
    // The user chooses a video, and confirms the size limit.
    for (const answer of [MEDIA_CHOICE.video, true]) {
      dialogs[0]!.answer(answer)
      await connection.settled()
    }
  }
  return {
    ...connection,
    ...opened,
    sentPosts,
    choose,
    wait,
    addVideo,
    isComposerClosed: () => activePage.value?.route !== COMPOSER_ROUTE,
  }
}

test('a post with a new topic creates the topic first, and contains everything that the user has chosen', async () => {
  const { choose, press, readText, sentPosts, requestsTo } = await openComposer()
  choose({
    starObjList: [{ id: 7, starName: '林雾', artist_english_name: 'Lin Wu' }],
    recordObj: { id: 9, title: '潮汐邮局', fieldMap: { englishName: 'Tidal Post' } },
    htObj: { title: '雨天' },
    pollObj: { id: 3, title: '哪一面', optionJson: '[]', endTime: '' },
  })
  await flushPromises()
  for (const text of ['闲聊', '林雾/Lin Wu', '潮汐邮局/Tidal Post', '#雨天', '已发起投票'])
    expect(readText()).toContain(text)
  await press('发布')
  expect(requestsTo(topic_save)[0]!.fields).toEqual({ title: '雨天', isExamine: 1 })
  expect(sentPosts()).toEqual([
    {
      type: MomentType.post,
      content: expect.stringContaining('第二面'),
      treeId: '1',
      dialogueId: expect.any(Number),
      pollId: 3,
      singerStarIds: [7],
      recordLibrary: { id: 9 },
      isAnonymous: 0,
    },
  ])
})

test.each([
  ['in the topic of the page that opened the form', undefined, '5'],
  ['in the topic selected in the form', { id: 6, title: '夜里' }, 6],
])('a question is posted %s', async (_, htObj, dialogueId) => {
  const { choose, press, sentPosts, isComposerClosed } = await openComposer({
    newsType: MomentType.question,
    topicId: 5,
  })
  choose({ htObj })
  await press('发布')
  expect(sentPosts()).toMatchObject([{ type: MomentType.question, dialogueId }])
  expect([toast.value?.message, isComposerClosed()]).toEqual(['提问发表成功', true])
})

test("keeps the form after a rejected post, and doesn't create its new topic again", async () => {
  const { network, choose, press, readText, requestsTo, isComposerClosed } = await openComposer()
  choose({ htObj: { title: '雨天' } })
  network.responses[moments_save] = rejection('内容含有敏感词')
  await press('发布')
  expect([toast.value?.message, isComposerClosed()]).toEqual(['内容含有敏感词', false])
  for (const text of ['第二面', '闲聊', '#雨天']) expect(readText()).toContain(text)

  delete network.responses[moments_save]
  await press('发布')
  expect([requestsTo(topic_save).length, toast.value?.message, isComposerClosed()]).toEqual([1, '动态发表成功', true])
})

test("if the response for a new topic is dropped, the topic isn't created twice, and the post belongs to it", async () => {
  const { network, choose, press, sentPosts, requestsTo } = await openComposer()
  choose({ htObj: { title: '雨天' } })
  network.droppedPath = topic_save
  await press('发布')
  const topics = await callServer('GET', topic_list, { search: '雨天' })
  const createdTopic = topics.find(({ title }) => title === '雨天')
  expect([requestsTo(topic_save).length, sentPosts()]).toEqual([
    1,
    [expect.objectContaining({ dialogueId: createdTopic!.id })],
  ])
})

test("resubmitting a post after a dropped response doesn't publish it twice", async () => {
  const { network, press, sentPosts, isComposerClosed } = await openComposer({}, '第二面<p>第一首</p><p>第二首</p>')
  // An earlier attempt has saved the post, but its response was dropped. The server adds line breaks between elements.
  const post = { type: MomentType.post, content: '第二面\n<p>第一首</p>\n<p>第二首</p>', treeId: 1 }
  await callServer('POST', moments_save, post)
  network.responses[moments_save] = network.responses[moments_list] = new Response('', { status: 502 })
  await press('发布')
  expect(isComposerClosed()).toBe(false)
  network.responses = {}
  const sentPostCount = sentPosts().length
  await press('发布')
  expect([sentPosts().length, toast.value?.message, isComposerClosed()]).toEqual([sentPostCount, '动态发表成功', true])
})

test('a post that failed to send is reported as failed, even if the user has an earlier post with the same text', async () => {
  const connection = connect()
  signInUser(SAMPLE_MOBILE, { id: userId })
  await callServer('POST', moments_save, { type: MomentType.post, content: '<p>第二面</p>', treeId: 1 })
  connection.network.responses[moments_list] = connection.network.responses[moments_save] = new Response('', {
    status: 502,
  })
  const { press, isComposerClosed } = await openComposer({}, undefined, connection)
  await press('发布')
  delete connection.network.responses[moments_list]
  await press('发布')
  expect([toast.value?.message, isComposerClosed()]).toEqual(['网络异常，请稍后重试', false])
})

test.each([
  ['请输入内容', '<p><br></p>', {}],
  ['请选择合适的动态类型', '<p>第二面</p>', { treeId: undefined }],
])('shows "%s" and submits nothing when the post is incomplete', async (message, text, query) => {
  const { press, sentPosts } = await openComposer(query, text)
  await press('发布')
  expect([toast.value?.message, sentPosts()]).toEqual([message, []])
})

test('if the post is saved while another page is open above the form, the form closes after going back', async () => {
  const { network, press, wait, isComposerClosed, settled } = await openComposer()
  network.responses[moments_save] = respondLater(null)
  void press('发布')
  await flushPromises()
  openPage('pages/about/about')
  await wait(1)
  expect(activePage.value?.route).toBe('pages/about/about')
  goBack()
  await settled()
  expect(isComposerClosed()).toBe(true)
})

test('leaving the page while a picture is uploading cancels the post', async () => {
  const { network, press, wait, sentPosts } = await openComposer()
  vi.spyOn(phone, 'choosePictures').mockResolvedValue([new File(['x'], 'side.png', { type: 'image/png' })])
  network.responses[upload_file] = respondLater({ src: '/side.png' })
  void press('上传图片或视频')
  await flushPromises()
  dialogs[0]!.answer(MEDIA_CHOICE.picture)
  await flushPromises()
  void press('发布')
  await flushPromises()
  goBack()
  await flushPromises()
  expect(toast.value?.message).toBe('文件已暂停上传')
  await wait(2)
  expect(sentPosts()).toEqual([])
})

test('if the server rejects a picture, the post is submitted without it only when the user taps 发布 again', async () => {
  const { network, press, wait, sentPosts } = await openComposer()
  vi.spyOn(phone, 'choosePictures').mockResolvedValue([new File(['x'], 'side.png', { type: 'image/png' })])
  network.responses[upload_file] = rejection('图片含有违规内容')
  void press('上传图片或视频')
  await flushPromises()
  dialogs[0]!.answer(MEDIA_CHOICE.picture)
  await vi.waitUntil(() => toast.value?.message === '图片含有违规内容')
  await press('发布')
  expect([toast.value?.message, sentPosts()]).toEqual(['图片含有违规内容', []])
  await wait(2)
  await press('发布')
  expect(sentPosts()).toHaveLength(1)
})

test("doesn't submit a post before its video can be played", async () => {
  const { network, press, readText, wait, addVideo, sentPosts, requestsTo } = await openComposer()
  vi.spyOn(phone, 'uploadVideo').mockResolvedValue('v1')
  network.responses[vod_play_info] = {}
  await addVideo()
  void press('发布')
  // The app checks every 5 seconds whether the video can be played.
  await wait(9)
  expect([requestsTo(vod_play_info).length, readText().includes('视频上传中'), sentPosts()]).toEqual([1, true, []])
  network.responses[vod_play_info] = { playUrl: '/v1.mp4' }
  await wait(1)
  expect(sentPosts()).toMatchObject([{ url: '/v1.mp4' }])
})

test.each([
  ['fails to upload', '文件上传失败', () => respondLater(undefined)],
  [
    'is rejected by the server',
    '视频已达上限',
    ({ fetchCredentials }: VideoUpload) =>
      respondLater('')
        .then(() => fetchCredentials())
        .then((it) => it?.videoId),
  ],
  ['never becomes playable', '上传失败，请重新上传', async () => 'v1'],
])("when the video %s, the post isn't submitted and another video can be chosen", async (_, message, uploadVideo) => {
  const { network, press, readText, wait, addVideo, sentPosts } = await openComposer()
  vi.spyOn(phone, 'uploadVideo').mockImplementation(uploadVideo)
  network.responses = { [vod_upload_auth]: rejection('视频已达上限'), [vod_play_info]: {} }
  await addVideo()
  void press('发布')
  const shownMessages: unknown[] = []
  // After a minute, the app gives up on a video that can't be played yet.
  for (let second = 0; second < 70; second++) {
    shownMessages.push(toast.value?.message)
    await wait(1)
  }
  expect(shownMessages).toContain(message)
  expect(sentPosts()).toEqual([])
  expect(readText()).toContain('上传图片或视频')
})
