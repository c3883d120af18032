import type { ContentArticle, HelpItem } from '../../src/types/help'
import { articleHtml } from '../../src/utils/plainArticle'

const questions: [name: string, answer: string][] = [
  [
    '品相等级是怎么评定的？',
    `
唱片和封套分别评级，由新到旧依次为 M、NM、EX、VG+、VG、G。
# 看哪里
唱片看盘面划痕与播放杂音，封套看折痕、磨损与字迹。
商品页“品相”一栏会写明两者的等级，卖家的补充说明以实物照片为准。`,
  ],
  [
    '收到的唱片与描述不符怎么办？',
    `
请先拍下封套与盘面，然后在“我的订单”里打开该订单，点“申请售后”。
卖家会在一个工作日内回复；退货运费由责任方承担。`,
  ],
  [
    '鉴定服务包括什么？',
    `
瑕疵鉴定核对品相是否与描述一致，真伪鉴定核对版本与压片信息。
鉴定结果出来后，由你决定接受还是退款。`,
  ],
  [
    '怎样添加唱片库里没有的唱片？',
    `
在“我的贡献”里点“添加唱片”，填写名称、艺术家和发行信息，提交后等待审核。
<b>请只填写你能够核实的信息。</b>`,
  ],
  ['余额可以提现吗？', '充值的余额只能用于购买。推广收益可以在“我的收益”里提现到本人的银行卡。'],
  ['怎样修改绑定的手机号？', '在“设置中心”打开个人资料，点手机号一栏，按提示用新号码验证。'],
]

export const helpTexts: (HelpItem & ContentArticle)[] = questions.map(([name, answer], index) => ({
  id: index + 1,
  name,
  text: articleHtml(answer),
}))

/** Texts that the help centre doesn't list. Pages request them by `code`. */
export const unlistedTexts: (ContentArticle & { code: string })[] = [
  {
    code: 'txjsgz',
    title: '提现与结算规则',
    text: articleHtml(`
# 什么时候结算
买家确认收货七天后，货款计入“待结算”，次日转为“已结算”。
# 扣除哪些费用
平台服务费按成交价计算，包邮商品由卖家承担运费。使用免除券的订单不收对应的费用。
# 到账时间
提现在一到三个工作日内到账，节假日顺延。`),
  },
]
