import { expect, test } from 'vitest'
import { connect, openApp, openAppWith, signInUser } from '../../../../tests/support/app'
import { moments_list, news_info } from '@/types/endpoints'
import { MomentType } from '@/types/moments'

const star = JSON.stringify([{ id: 1, starName: '林雾', artist_chinese_name: '林雾', artist_english_name: 'Lin Wu' }])
const article = {
  id: 5,
  title: '潮汐邮局再版',
  details: '<p>正文</p>',
  uid: 7,
  user: { id: 7, nickName: '唱片小满' },
  idealPrice: '320',
  languages: JSON.stringify({ id: 1, dictName: '粤语' }),
  recordLibrary: { id: 201, pid: 2, title: '潮汐邮局', star },
}

test.each([
  ['a release', { type: 1 }, ['林雾/Lin Wu', '留言']],
  ['music news', { type: 40 }, ['粤语', '留言']],
  ['a summary', { type: 41 }, ['留言']],
  ['a wanted post', { type: 42 }, ['￥320', '林雾/Lin Wu', '留言']],
  ['another contribution', { type: 43 }, []],
])('shows the sections that apply to %s', async (_, kind, parts) => {
  const server = connect()
  server.network.responses[news_info] = { ...article, ...kind }
  const { readText } = await openAppWith(server, 'library/content/content', { id: 5 })
  expect(['￥320', '粤语', '林雾/Lin Wu', '留言'].filter((part) => readText().includes(part))).toEqual(parts)
})

test('links users to their shop pages when opened from wanted posts, and never links an anonymous author', async () => {
  const links = async (articleFields: object, query = {}) => {
    const server = connect()
    server.network.responses[news_info] = { ...article, type: 42, ...articleFields }
    server.network.responses[moments_list] = [{ id: 9, type: MomentType.articleNote, userId: 8, content: '在吗' }]
    const { app } = await openAppWith(server, 'library/content/content', { id: 5, ...query })
    return app.findAll('.page:not(.covered) a').map((it) => it.attributes('href'))
  }
  const commentLink = '#/office/detail/detail?contentId=9&isDistance=1'
  expect(await links({})).toEqual(
    expect.arrayContaining(['#/topics/home/home?userId=7', '#/topics/home/home?userId=8', commentLink]),
  )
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
  const canDelete = async (id: number) => {
    const server = connect()
    signInUser(undefined, { id })
    server.network.responses[news_info] = { ...article, type: 1 }
    server.network.responses[moments_list] = [8, 9].map((userId) => ({
      id: userId,
      type: MomentType.articleNote,
      userId,
    }))
    const { app } = await openAppWith(server, 'library/content/content', { id: 5 })
    return app.findAll('.note-row').map((it) => it.text().includes('删除'))
  }
  expect([await canDelete(7), await canDelete(8), await canDelete(10)]).toEqual([
    [true, true],
    [true, false],
    [false, false],
  ])
})

test('shows "该文章不存在" if the article doesn\'t exist', async () => {
  const { readText } = await openApp('library/content/content', { id: 999_999 })
  expect(readText()).toContain('该文章不存在')
})
