import { expect, test } from 'vitest'
import { connect, openApp, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { activePage, goBack, openPage } from '@/kit/pages'
import type { Id } from '@/types/account'
import { RatingBindType, RatingScoreType } from '@/types/catalogue'
import { library_all, library_commont_list, score_save } from '@/types/endpoints'

const PAGE = 'library/rateList/index'

test.each([
  ['时间', 'timeAsc'],
  ['时间、时间', undefined],
  ['时间、点赞', 'thumbsAsc'],
  ['点赞、点赞', 'thumbsDesc'],
  ['点赞、点赞、点赞', 'thumbsAsc'],
  ['点赞、时间', undefined],
])('after taps on %s, requests the ratings with `sort` = %s', async (taps, sort) => {
  const { press, requestsTo } = await openApp(PAGE, { id: 1, bindType: RatingBindType.music })
  for (const name of taps.split('、')) await press(name)
  expect(requestsTo(library_commont_list).at(-1)!.fields).toMatchObject({ page: '1', limit: '10' })
  expect(requestsTo(library_commont_list).at(-1)!.fields.sort).toBe(sort)
})

test.each([
  { bindType: RatingBindType.music, title: '音乐性评分', buttonLabel: '参与互动' },
  { bindType: RatingBindType.press, title: '媒体乐评', buttonLabel: undefined },
  { bindType: RatingBindType.version, title: '唱片版本评分', buttonLabel: '参与评分' },
])(
  'the page title and the button for submitting a rating match the type of the ratings: $title',
  async ({ bindType, title, buttonLabel }) => {
    const { app } = await openApp(PAGE, { id: 1, bindType })
    const button = app.find('.page:not(.covered) .btn.main')
    expect([activePage.value?.title, button.exists() ? button.text() : undefined]).toEqual([title, buttonLabel])
  },
)

/**
 * Rates an entry with a new account, which stays signed in. Returns a function that signs in with this account again.
 */
async function rateAsNewUser(mobile: string, entryId: Id, bindType: number, score: number, evaluateText: string) {
  const commonFields = { bindId: 0, bindType, buyShow: '' }
  signInUser(mobile)
  await callServer('POST', score_save, {
    orderId: entryId,
    scoreList: [
      { ...commonFields, score, scoreType: RatingScoreType.catalogueScore, evaluateText: '' },
      { ...commonFields, score: 0, scoreType: RatingScoreType.catalogueText, evaluateText },
    ],
  })
  const [rating] = await callServer('GET', library_commont_list, { bindType, recordLibraryId: entryId })
  const signIn = () => signInUser(mobile, { id: rating!.uid })
  signIn()
  return signIn
}

test.each([
  { bindType: RatingBindType.music, entryPage: 'library/detail/index', isVersion: false },
  { bindType: RatingBindType.version, entryPage: 'library/version/index', isVersion: true },
])(
  'sorts ratings by likes, and updates the average in the list and on $entryPage after a deletion',
  async ({ bindType, entryPage, isVersion }) => {
    const server = connect()
    // An upcoming release, which has no ratings yet.
    const [album] = await callServer('GET', library_all, { search: 'Sunprint' })
    const id = isVersion ? (await callServer('GET', library_all, { pid: album!.id }))[0]!.id : album!.id
    const signInAuthor = await rateAsNewUser('13900000001', id, bindType, 6, '早写的')
    await rateAsNewUser('13900000002', id, bindType, 9, '晚写的')
    const { app, readText, press, rendered } = await openAppWith(server, entryPage, { id })
    const rows = () => app.findAll('.page:not(.covered) .rating')
    const texts = () => rows().map((row) => row.find('.text').text())
    expect(readText()).toContain('7.5分')

    openPage(PAGE, { bindType, id })
    await rendered()
    expect([readText().includes('7.5分'), texts()]).toEqual([true, ['晚写的', '早写的']])
    await rows()[1]!.find('[aria-label="点赞"]').trigger('click')
    // This 点赞 is the sort button. The second tap puts the most liked rating first.
    await press('点赞')
    await press('点赞')
    expect(texts()).toEqual(['早写的', '晚写的'])

    goBack()
    signInAuthor()
    openPage(PAGE, { bindType, id })
    await rendered()
    await press('删除')
    dialogs[0]!.answer(true)
    await rendered()
    expect(texts()).toEqual(['晚写的'])

    goBack()
    await rendered()
    expect(readText()).toContain('9.0分')
    openPage(PAGE, { bindType, id })
    await rendered()
    expect(readText()).toMatch(/9\.0分.*1人评分/)
  },
)

test('counts the first like of a rating whose response lacks the like fields', async () => {
  const server = connect()
  signInUser('13900000003')
  const [rating] = await callServer('GET', library_commont_list, { bindType: RatingBindType.music, recordLibraryId: 1 })
  const { numberLikes: _, isLike: __, ...row } = rating!
  server.network.responses = { [library_commont_list]: [row] }
  const { app, rendered } = await openAppWith(server, PAGE, { id: 1, bindType: RatingBindType.music })
  const like = () => app.find('.page:not(.covered) [aria-label="点赞"]')
  expect(like().text()).toBe('0')
  await like().trigger('click')
  await rendered()
  expect(like().text()).toBe('1')
})
