import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../tests/support/app'
import { Accounts, SAMPLE_MOBILE } from '../../../server/users/accounts'
import { dialogs } from '@/kit/dialogs'
import { activePage, goBack, registerPage, type Query } from '@/kit/pages'
import { material_delete, material_library_video, news_count, news_delete, news_list } from '@/types/endpoints'

const EDITOR = 'myPost/article/index'
const PLAYER = 'library/swiperPlayVideo/swiperPlayVideo'
for (const page of [EDITOR, PLAYER]) registerPage(page, { template: '<p />' })

const { id: uid } = new Accounts().findOrCreateByMobile(SAMPLE_MOBILE)
async function openSignedIn(path: string, query?: Query) {
  const connection = connect()
  signInUser(SAMPLE_MOBILE, { id: uid })
  const page = { ...connection, ...(await openAppWith(connection, path, query)) }
  async function openMenu() {
    await page.press('更多操作', 'li')
    return dialogs[0]?.choices
  }
  async function choose(choice: number | boolean) {
    dialogs[0]!.answer(choice)
    await page.rendered()
  }
  return { ...page, openMenu, choose }
}

const explorations = { types: '2,3,4,5,6,7,8,9,10,11,12,13' }
test.each([
  { query: { type: 1 }, filter: { type: '1' }, state: '1', addLabel: '发布日历信息', newArticleQuery: { type: '1' } },
  { query: { type: 3 }, filter: explorations, state: '1', addLabel: '发布投稿信息', newArticleQuery: { type: '3' } },
  {
    query: { type: 42, purchaseType: 1 },
    filter: { type: '42', purchaseType: '1' },
    state: '2',
    addLabel: '发布唱片求购',
    newArticleQuery: { type: '42', purchaseType: '1' },
  },
])(
  'the list with the button "$addLabel" requests articles of its type, first those in state $state',
  async ({ query, filter, state, addLabel, newArticleQuery }) => {
    const { requestsTo, press } = await openSignedIn('myPost/articleList/index', query)
    expect(requestsTo(news_list)[0]!.fields).toEqual({ page: '1', limit: '10', ...filter, state, uid: String(uid) })
    expect(requestsTo(news_count)[0]!.fields).toEqual(filter)
    await press(addLabel)
    expect(activePage.value).toMatchObject({ route: EDITOR, query: newArticleQuery })
  },
)

test("a published article opens in the form with its own type, and can't be deleted; a rejected one can", async () => {
  const { press, rendered, openMenu, choose, readText, requestsTo } = await openSignedIn('myPost/articleList/index', {
    type: 3,
  })
  await press(/已发布/)
  expect(await openMenu()).toEqual(['修改'])
  await choose(0)
  // The list is opened with type 3, but this article has type 2.
  expect(activePage.value).toMatchObject({ route: EDITOR, query: { isEdit: 'true', type: '2' } })
  goBack()
  await rendered()

  await press(/审核失败/)
  expect(readText()).toContain('原因：配图含有联系方式')
  expect(await openMenu()).toEqual(['修改', '删除'])
  await choose(1)
  await choose(true)
  expect(requestsTo(news_delete)).toHaveLength(1)
  expect(readText()).toContain('审核失败(0)')
  expect(readText()).not.toContain('配图含有联系方式')
})

test('switching to "音乐资讯" opens the pending tab, and shows no counts of the previous type', async () => {
  const { press, network, readText } = await openSignedIn('myPost/articleList/index', { type: 3 })
  await press(/已发布\(12\)/)
  network.responses[news_count] = new Response('', { status: 502 })
  await press('音乐资讯')
  expect(readText()).toContain('三支乐队同一天宣布再版首张专辑')
  expect(readText()).toContain('已发布(--)')
})

test('wanted posts have no pending tab, and can be edited or deleted', async () => {
  const { openMenu, readText } = await openSignedIn('myPost/articleList/index', { type: 42, purchaseType: 2 })
  expect(readText()).not.toContain('待发布')
  expect(await openMenu()).toEqual(['修改', '删除'])
})

test('a pending video can only be deleted; a published one can be played and edited', async () => {
  const { press, openMenu, choose, readText, requestsTo } = await openSignedIn('myPost/videoList/index')
  expect(await openMenu()).toEqual(['删除'])
  await choose(0)
  await choose(true)
  expect(requestsTo(material_delete)[0]!.fields).toEqual({ code: expect.any(String) })
  expect(readText()).toContain('待发布(1)')

  await press(/已发布/)
  expect(requestsTo(material_library_video).at(-1)!.fields).toMatchObject({ state: '2', uid: String(uid) })
  expect(await openMenu()).toEqual(['修改', '删除'])
  await choose(false)
  await press(/开箱与试听/, 'li')
  expect(activePage.value).toMatchObject({ route: PLAYER, query: { isMy: 'true', index: '0', page: '1' } })
})

test('plays a rejected video from its card', async () => {
  const { press } = await openSignedIn('myPost/videos/index')
  await press('审核失败')
  await press(/播放/)
  expect(activePage.value).toMatchObject({ route: PLAYER, query: { state: '3', uid: String(uid), unLook: 'true' } })
})
