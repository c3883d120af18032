import { expect, test } from 'vitest'
import { connect, openApp, openAppWith, signInUser } from '../../../../tests/support/app'
import { moments_list, news_info } from '@/types/endpoints'
import { MomentType } from '@/types/moments'
import { NewsKind } from '@/types/news'

const AUTHOR_ID = 7
const COMMENT_AUTHOR_ID = 8
const star = JSON.stringify([{ id: 1, starName: '林雾', artist_chinese_name: '林雾', artist_english_name: 'Lin Wu' }])
const article = {
  id: 5,
  title: '潮汐邮局再版',
  details: '<p>正文</p>',
  uid: AUTHOR_ID,
  user: { id: AUTHOR_ID, nickName: '唱片小满' },
  idealPrice: '320',
  languages: JSON.stringify({ id: 1, dictName: '粤语' }),
  recordLibrary: { id: 201, pid: 2, title: '潮汐邮局', star },
}

test.each([
  ['a release', NewsKind.calendar, ['林雾/Lin Wu', '留言']],
  ['music news', NewsKind.musicNews, ['粤语', '留言']],
  ['a ranking summary', NewsKind.rankingSummary, ['留言']],
  ['a wanted post', NewsKind.wanted, ['￥320', '林雾/Lin Wu', '留言']],
  ['an article of an unknown type', 43, []],
])(
  'shows price, language, record and comments only for the article types that have them: %s',
  async (_, type, expectedTexts) => {
    const server = connect()
    server.network.responses[news_info] = { ...article, type }
    const { readText } = await openAppWith(server, 'library/content/content', { id: 5 })
    const sectionTexts = ['￥320', '粤语', '林雾/Lin Wu', '留言']
    expect(sectionTexts.filter((text) => readText().includes(text))).toEqual(expectedTexts)
  },
)

test('links users to their shop pages if opened from the list of wanted posts, and never links an anonymous author', async () => {
  const links = async (articleFields: object, query = {}) => {
    const server = connect()
    server.network.responses[news_info] = { ...article, type: NewsKind.wanted, ...articleFields }
    server.network.responses[moments_list] = [
      { id: 9, type: MomentType.articleNote, userId: COMMENT_AUTHOR_ID, content: '在吗' },
    ]
    const { app } = await openAppWith(server, 'library/content/content', { id: 5, ...query })
    return app.findAll('.page:not(.covered) a').map((it) => it.attributes('href'))
  }
  const commentLink = '#/office/detail/detail?contentId=9&isDistance=1'
  expect(await links({})).toEqual(
    expect.arrayContaining(['#/topics/home/home?userId=7', '#/topics/home/home?userId=8', commentLink]),
  )
  // `isPurchase` is set by the list of wanted posts. `sourceType=2` makes the comment's page link to shop pages, too.
  expect(await links({}, { isPurchase: 1 })).toEqual(
    expect.arrayContaining([
      '#/product/home/home?userId=7',
      '#/product/home/home?userId=8',
      `${commentLink}&sourceType=2`,
    ]),
  )
  expect(await links({ isAnonymous: 1 })).not.toContain('#/topics/home/home?userId=7')
})

test('only the author of a comment or of the article can delete that comment', async () => {
  const OTHER_COMMENT_AUTHOR_ID = 9
  const READER_ID = 10
  /** Returns for each of the two comments whether this user can delete it. */
  const canDeleteComments = async (signedInUserId: number) => {
    const server = connect()
    signInUser(undefined, { id: signedInUserId })
    server.network.responses[news_info] = { ...article, type: NewsKind.calendar }
    server.network.responses[moments_list] = [COMMENT_AUTHOR_ID, OTHER_COMMENT_AUTHOR_ID].map((userId) => ({
      id: userId,
      type: MomentType.articleNote,
      userId,
    }))
    const { app } = await openAppWith(server, 'library/content/content', { id: 5 })
    return app.findAll('.note-row').map((it) => it.text().includes('删除'))
  }
  expect(await canDeleteComments(AUTHOR_ID)).toEqual([true, true])
  expect(await canDeleteComments(COMMENT_AUTHOR_ID)).toEqual([true, false])
  expect(await canDeleteComments(READER_ID)).toEqual([false, false])
})

test('shows "该文章不存在" if the article doesn\'t exist', async () => {
  const { readText } = await openApp('library/content/content', { id: 999_999 })
  expect(readText()).toContain('该文章不存在')
})
