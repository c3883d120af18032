import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../tests/support/app'
import { Accounts, SAMPLE_MOBILE } from '../../../server/users/accounts'
import { dialogs } from '@/kit/dialogs'
import { activePage, goBack, registerPage, type Query } from '@/kit/pages'
import { ContentReviewState } from '@/types/contributions'
import { NewsKind, WantedType } from '@/types/news'
import { material_delete, material_library_video, news_count, news_delete, news_list } from '@/types/endpoints'

const EDITOR_ROUTE = 'myPost/article/index'
const PLAYER_ROUTE = 'library/swiperPlayVideo/swiperPlayVideo'
// The tests only check that these pages open, so they are replaced by empty ones.
for (const route of [EDITOR_ROUTE, PLAYER_ROUTE]) registerPage(route, { template: '<p />' })

const { id: uid } = new Accounts().findOrCreateByMobile(SAMPLE_MOBILE)
async function openSignedIn(path: string, query?: Query) {
  const connection = connect()
  signInUser(SAMPLE_MOBILE, { id: uid })
  const page = { ...connection, ...(await openAppWith(connection, path, query)) }
  /** Opens the menu of the first list item and returns its options. */
  async function openMenu() {
    await page.press('更多操作', 'li')
    return dialogs[0]?.choices
  }
  /** Taps an item of the menu by its index, or a button of a confirmation: true for "yes", false for "cancel". */
  async function answerDialog(answer: number | boolean) {
    dialogs[0]!.answer(answer)
    await page.rendered()
  }
  return { ...page, openMenu, answerDialog }
}

/** One of the categories of the exploration section. They are article types of their own, but share one list. */
const EXPLORATION_TYPE = 3
test.each([
  {
    query: { type: NewsKind.calendar },
    typeFilter: { type: '1' },
    firstState: ContentReviewState.waiting,
    addLabel: '发布日历信息',
    newArticleQuery: { type: '1' },
  },
  {
    query: { type: EXPLORATION_TYPE },
    typeFilter: { types: '2,3,4,5,6,7,8,9,10,11,12,13' },
    firstState: ContentReviewState.waiting,
    addLabel: '发布投稿信息',
    newArticleQuery: { type: '3' },
  },
  {
    query: { type: NewsKind.wanted, purchaseType: WantedType.record },
    typeFilter: { type: '42', purchaseType: '1' },
    firstState: ContentReviewState.accepted,
    addLabel: '发布唱片求购',
    newArticleQuery: { type: '42', purchaseType: '1' },
  },
])(
  'the article list with the button "$addLabel" requests articles of its type, and the button opens the form for that type',
  async ({ query, typeFilter, firstState, addLabel, newArticleQuery }) => {
    const { requestsTo, press } = await openSignedIn('myPost/articleList/index', query)
    const pageFields = { page: '1', limit: '10' }
    expect(requestsTo(news_list)[0]!.fields).toEqual({
      ...pageFields,
      ...typeFilter,
      state: String(firstState),
      uid: String(uid),
    })
    expect(requestsTo(news_count)[0]!.fields).toEqual(typeFilter)
    await press(addLabel)
    expect(activePage.value).toMatchObject({ route: EDITOR_ROUTE, query: newArticleQuery })
  },
)

test('a published article can be edited but not deleted; a rejected article can be deleted', async () => {
  const { press, rendered, openMenu, answerDialog, readText, requestsTo } = await openSignedIn(
    'myPost/articleList/index',
    { type: EXPLORATION_TYPE },
  )
  await press(/已发布/)
  expect(await openMenu()).toEqual(['修改'])
  await answerDialog(0)
  // The form gets the article's own type, 2, instead of the type of the list, 3.
  expect(activePage.value).toMatchObject({ route: EDITOR_ROUTE, query: { isEdit: 'true', type: '2' } })
  goBack()
  await rendered()

  await press(/审核失败/)
  expect(readText()).toContain('原因：配图含有联系方式')
  expect(await openMenu()).toEqual(['修改', '删除'])
  await answerDialog(1)
  await answerDialog(true)
  expect(requestsTo(news_delete)).toHaveLength(1)
  expect(readText()).toContain('审核失败(0)')
  expect(readText()).not.toContain('配图含有联系方式')
})

test('switching from exploration articles to music news opens the pending tab, and discards the previous counts', async () => {
  const { press, network, readText } = await openSignedIn('myPost/articleList/index', { type: EXPLORATION_TYPE })
  await press(/已发布\(12\)/)
  network.responses[news_count] = new Response('', { status: 502 })
  await press('音乐资讯')
  expect(readText()).toContain('三支乐队同一天宣布再版首张专辑')
  expect(readText()).toContain('已发布(--)')
})

test('wanted posts have no pending tab, and can be edited or deleted', async () => {
  const { openMenu, readText } = await openSignedIn('myPost/articleList/index', {
    type: NewsKind.wanted,
    purchaseType: WantedType.merchandise,
  })
  expect(readText()).not.toContain('待发布')
  expect(await openMenu()).toEqual(['修改', '删除'])
})

test('a pending video can only be deleted; a published one can also be edited and played', async () => {
  const { press, openMenu, answerDialog, readText, requestsTo } = await openSignedIn('myPost/videoList/index')
  expect(await openMenu()).toEqual(['删除'])
  await answerDialog(0)
  await answerDialog(true)
  expect(requestsTo(material_delete)[0]!.fields).toEqual({ code: expect.any(String) })
  expect(readText()).toContain('待发布(1)')

  await press(/已发布/)
  expect(requestsTo(material_library_video).at(-1)!.fields).toMatchObject({
    state: String(ContentReviewState.accepted),
    uid: String(uid),
  })
  expect(await openMenu()).toEqual(['修改', '删除'])
  await answerDialog(false)
  await press(/开箱与试听/, 'li')
  expect(activePage.value).toMatchObject({ route: PLAYER_ROUTE, query: { isMy: 'true', index: '0', page: '1' } })
})

test('the video grid also plays rejected videos', async () => {
  const { press } = await openSignedIn('myPost/videos/index')
  await press('审核失败')
  await press(/播放/)
  expect(activePage.value).toMatchObject({
    route: PLAYER_ROUTE,
    query: { state: String(ContentReviewState.refused), uid: String(uid), unLook: 'true' },
  })
})
