import { ContentReviewState } from '../../../src/types/contributions'
import { NewsKind } from '../../../src/types/news'
import type { Table } from '../../table'
import { timeInDays, dateInDays, timeText } from '../../time'
import type { Account } from '../../users/accounts'
import type { ArticleFields } from '../articles'
import { categories } from '../../shop/categories'
import { dictItems } from '../dictionaries'

const { waiting, refused } = ContentReviewState

/** An article by the sample user; published unless `state` is set. */
type SampleArticle = Partial<ArticleFields> & Pick<ArticleFields, 'title' | 'type'>

const firstItem = (type: Parameters<typeof dictItems>[0], name: string) => JSON.stringify(dictItems(type, name)[0])
const category = (title: string) =>
  JSON.stringify({ cateName: title, categoryId: categories.find((it) => it.title === title)?.id })

const calendar: SampleArticle[] = [
  { title: '未寄出的夏天/Summer, Unsent', recordLibraryId: 69, state: waiting },
  { title: '雪の日の校庭', recordLibraryId: 79, state: refused, remarks: '发行日期与厂牌公告不一致' },
  { title: '潮汐邮局/Tidal Post Office', recordLibraryId: 1 },
].map((it) => ({ ...it, type: NewsKind.calendar, releaseTime: dateInDays(it.recordLibraryId) }))

/** Published articles, enough for more than one page of the list. */
const explorationTitles =
  '一张借出去三年的唱片、封底那行小字、十二寸里的城市、压片厂的早班、两个版本之间的四秒、雨天的唱片店、侧标的颜色、' +
  '母带在路上、谁写了内页、A 面最后一首、旧货市场的周日、一万次播放之后'
const explorations: SampleArticle[] = [
  { title: '磨损也是一种录音', type: 5, state: waiting },
  { title: '外公的唱机与它的三任主人', type: 2, state: refused, remarks: '配图含有联系方式，请更换后重新提交' },
  ...explorationTitles.split('、').map((title, index) => ({ title, type: index + 2 })),
]

const musicNews: SampleArticle[] = [
  { title: '三支乐队同一天宣布再版首张专辑', state: waiting, musicType: firstItem('music_type', '摇滚') },
  { title: '南窗唱片公布秋季发行计划', languages: firstItem('language_other', '普通话') },
].map((it) => ({ ...it, type: NewsKind.musicNews }))

const wantedPosts: SampleArticle[] = [
  { title: '盐与灯塔', purchaseType: 1, recordLibraryId: 4, productCategory: category('LP'), idealPrice: '320' },
  { title: '橘子汽水', purchaseType: 1, recordLibraryId: 7, productCategory: category('CD'), idealPrice: '80' },
  { title: '找一只旧的木唱片箱', purchaseType: 2, productCategory: category('唱片箱'), idealPrice: '150' },
].map((it) => ({ ...it, type: NewsKind.wanted }))

/** Adds the sample user's articles, covering every kind and state. */
export function addSampleUserArticles(news: Table<ArticleFields>, { id: uid, nickName }: Account) {
  for (const [index, article] of [...calendar, ...explorations, ...musicNews, ...wantedPosts].entries())
    news.add({
      state: ContentReviewState.accepted,
      pic: `/pictures/photo/shelf-${index}.svg`,
      createDate: timeText(timeInDays(-index - 0.3)),
      browseCount: article.state ? 0 : 40 + index * 17,
      details: `<p>${article.title}。</p>`,
      isAnonymous: 0,
      uid,
      user: { id: uid, nickName },
      ...article,
    })
}
