import { ContentReviewState } from '../../../src/types/contributions'
import { NewsKind } from '../../../src/types/news'
import { Dice } from '../../dice'
import type { Table } from '../../table'
import { timeInDays, timeText } from '../../time'
import type { Accounts } from '../../users/accounts'
import type { People } from '../../users/samples/people'
import type { ArticleFields } from '../articles'
import { rankBoards } from '../rankings'

const titles = [
  '《board》本月总结：榜首换人，只差 0.1 分',
  '《board》里被低估的三张',
  '为什么《board》的前十名都这么安静',
  '《board》季度回顾：新面孔比去年多了一倍',
  '从《board》开始听：给新朋友的五个建议',
  '《board》评分是怎么来的',
  '《board》年终总结',
  '《board》里的再版值得买吗',
  '编辑部争论实录：《board》第一名',
  '三位唱片店老板聊《board》',
  '《board》上升最快的唱片',
  '听完《board》全部唱片之后',
]
const paragraphs = [
  '这一期的变化不大，但都发生在重要的位置上。前三名之间的差距缩小到了历史最低。',
  '我们重新听了一遍榜单上的全部唱片，把最常被提到的理由记了下来：录音的空间感、曲序，以及一首能让人停下来的歌。',
  '评分人数少于十人的唱片没有参与比较。欢迎继续评分，下一期的名次由你们决定。',
  '如果只能带走一张，编辑部的意见并不统一。这大概是榜单最有意思的地方。',
]

/**
 * Adds summaries of the ranking boards: more than one page for the first board, none for the last, a few for the
 * others.
 */
export function addRankingSummaries(news: Table<ArticleFields>, accounts: Accounts, people: People) {
  rankBoards.slice(0, -1).forEach(({ id: rankId, name }, board) => {
    const dice = new Dice(`summaries ${name}`)
    dice.pickMany(titles, board === 0 ? titles.length : dice.integer(1, 4)).forEach((title, index) => {
      const author = accounts.byId(dice.pick(people.writerIds))!
      const createDate = timeText(timeInDays(-index * 30 - dice.integer(1, 20) - dice.next()))
      news.put(rankId * 100 + index, {
        title: title.replace('board', name),
        pic: dice.withProbability(85) ? `/pictures/photo/shelf-${rankId * 20 + index}.svg` : '',
        type: NewsKind.rankingSummary,
        state: ContentReviewState.accepted,
        createDate,
        ...(dice.withProbability(60) && { releaseTime: createDate }),
        browseCount: dice.integer(60, 4000),
        details: dice
          .pickMany(paragraphs, 3)
          .map((text) => `<p>${text}</p>`)
          .join(''),
        rankId,
        uid: author.id,
        user: { id: author.id, nickName: author.nickName },
      })
    })
  })
}
