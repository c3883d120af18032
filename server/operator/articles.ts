import type { ContentArticle } from '../../src/types/help'
import { timeInDays, timeText } from '../time'
import { PHOTO_KINDS } from '../pictures/draw.mjs'
import { articleHtml } from '../../src/utils/plainArticle'

/** Code with which the app requests the articles about the platform's rules. */
const RULES_CODE = 'djgzzn'

interface SampleArticle {
  code?: string
  title: string
  daysAgo: number
  pic?: string
  text: string
}
export type StoredArticle = Required<Pick<ContentArticle, 'id' | 'title' | 'text' | 'browse'>> &
  ContentArticle & { code?: string }

const guide: SampleArticle = {
  title: '第一次买黑胶：从哪一张开始',
  daysAgo: 45,
  pic: '/pictures/photo/turntable-7.svg',
  text: `<p>唱机不必贵，针头要新。</p><p><img src="/pictures/photo/turntable-7.svg" width="1200" height="900" alt=""></p>${articleHtml(`
# 先听熟悉的
选一张你在流媒体上听过很多遍的专辑，你会立刻听出差别。
# 再看版本
首版不一定最好，近年的再版往往压得更安静。版本页会列出年份、压片厂和成交价。`)}`,
}

/** Platform rules, one per line: title and first paragraph, separated by "|". */
const rules = `
唱片品相分级标准|唱片和封套分别评级，由新到旧依次为 M、NM、EX、VG+、VG、G。
寄卖流程与费用|填写唱片信息，寄到仓库，审核后上架。成交后收取平台服务费。
鉴定服务说明|鉴定师核对版本、压片信息与品相，结果附照片。
售后与退换|签收后七天内可以申请。请保留原包装。
议价规则|每件商品最多报价三次，卖家同意后价格保留二十四小时。
积分获取与使用|实付金额每满一元得一分，退款时扣回。
唱片库编辑规范|名称以封套为准，来源写在备注里。没有把握的信息请留空。
社区公约|讨论唱片，也尊重听唱片的人。
预售商品须知|以商品页写明的发货日期为准，延期会提前通知。
邮寄包装建议|内袋、外袋、两块硬纸板，四个角各留一指宽。
发票怎么开|订单完成后在“我的发票”里申请。
账号安全|不要把验证码告诉任何人，包括自称客服的人。`

function toRuleArticle(line: string, index: number): SampleArticle {
  const [title = '', text = ''] = line.split('|')
  const photoKind = PHOTO_KINDS[index % PHOTO_KINDS.length]
  return {
    code: RULES_CODE,
    title,
    // The first article is half an hour old, the others are six days apart.
    daysAgo: 0.02 + index * 6,
    pic: index % 5 === 4 ? undefined : `/pictures/photo/${photoKind}-${400 + index}.svg`,
    text: articleHtml(`${text}\n规则更新时会在这里说明。`),
  }
}

const articles: SampleArticle[] = [guide, ...rules.trim().split('\n').map(toRuleArticle)]

export const contentArticles: StoredArticle[] = articles.map(({ daysAgo, ...article }, index) => {
  const createDate = timeText(timeInDays(-daysAgo))
  return { ...article, id: index + 1, createDate, time: createDate, browse: 120 + index * 37 }
})
