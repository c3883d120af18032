/** Sample texts of a fictitious operator, with the length and structure of real ones. */
import { articleHtml } from '../../src/utils/plainArticle'

export const userAgreement = articleHtml(`
欢迎使用 Varnolo。本协议由你与示例运营方（以下称“我们”）订立，仅供演示，不构成真实的服务承诺。
# 一、账号
你可以使用手机号或微信登录。请妥善保管验证码，不要把账号借给他人使用。
同一手机号只对应一个账号；更换手机号后，原来的评价、收藏和订单会随账号保留。
# 二、唱片资料
唱片库由乐迷共同维护。你提交的唱片、版本和艺术家资料经审核后对所有人可见，并可能由其他人继续补充。
请只提交你能够核实的信息；图片应为你本人拍摄，或已获得授权。
# 三、评价与社区
评价应来自真实的聆听。我们不接受以报酬换取的评价，也不会因为评价的高低而删除它。
你可以随时删除自己的评价。匿名评价不会向其他用户显示你的昵称和头像。
# 四、购买与寄卖
商品的品相等级以发布时的说明为准。下单前请核对版本、品相和配送方式。
寄卖的唱片由卖家寄出；如果收到的唱片与说明不符，你可以在规定时间内申请售后。
# 五、责任
由不可抗力、网络故障或你自己的设备造成的损失，我们会尽力协助，但不承担赔偿责任。
# 六、协议的变更
协议有重要变更时，我们会在应用内提示。继续使用即表示你同意变更后的内容。
`)

export const privacyPolicy = articleHtml(`
我们只收集提供服务所必需的信息。本政策属于示例运营方，仅供演示。
# 一、我们收集什么
登录：手机号，或微信提供的昵称与头像。
购买：收货人、地址和联系电话。
使用：你的评价、收藏、浏览过的唱片，以及设备的型号和系统版本。
# 二、什么时候需要权限
位置：查找附近门店时使用，不会持续记录。
相册与相机：上传评价图片、唱片封面和头像时使用。
通知：提醒订单进度和你关注的发行日期。
每项权限都会在用到时单独询问。拒绝后，其他功能不受影响。
# 三、我们如何使用
用于完成订单、推荐唱片、处理售后以及防止欺诈。我们不出售你的个人信息。
# 四、与谁共享
快递公司会收到你的收货信息，支付机构会收到订单金额。除此之外，未经你的同意不会提供给他人。
# 五、保存与删除
信息保存在你使用服务期间。你可以在设置中注销账号，注销后个人信息会在三十天内删除，已公开的唱片资料将以匿名方式保留。
# 六、联系我们
对本政策有疑问，请拨打客服电话 400-000-0000。
`)

export const aboutText = articleHtml(`
为唱片爱好者而做：一起整理唱片目录，分享听感，买到喜欢的版本。
# 唱片库
从首版到最新的再版，每一个版本都有自己的页面：发行年份、压片厂、编号和真实成交价。
# 社区
听完写两句，或者拍一张唱片架。好的评价会帮下一个人做决定。
# 商城
来自唱片店、厂牌和藏家的唱片与周边，品相分级清楚，包装结实。
`)

export const tradingRules = {
  official_rules: articleHtml(`
# 官方发行商品
官方发行的唱片均为未拆封新品。预售商品以页面标注的日期发货，如有延迟会在应用内通知。
彩胶的纹理与颜色每张不同，不作为退换理由。
`),
  personal_rules: articleHtml(`
# 个人寄卖商品
个人寄卖的唱片由卖家描述品相。请在签收当天检查封套与盘面，并保留包装。
`),
  authentication_service: articleHtml(`
# 鉴定服务
选择鉴定服务后，唱片会先寄到鉴定中心核对版本与真伪，通常增加两到三天。
`),
  defects_service: articleHtml(`
# 瑕疵检测
检测会记录划痕、翘曲与爆豆的位置，并附上照片。检测结果与描述不符时，你可以取消订单。
`),
}

/** Terms for buyers who ask the operator to buy a record for them. */
export const purchaseAgreement = articleHtml(`
# 代购须知
代购的唱片由合作买手在当地购买，价格会随汇率和库存变动，以确认时的报价为准。
付款后如果买不到，款项会在三个工作日内全额退回。
进口环节的税费由收件人承担，包裹可能需要两到六周。
`)

/** Converts lines such as "NM：近乎全新" to an HTML table with the columns grade and meaning. */
function gradeTable(title: string, text: string): string {
  const toRow = (line: string) => {
    const cells = line.split('：').map((cell) => `<td>${cell}</td>`)
    return `<tr>${cells.join('')}</tr>`
  }
  return `<h3>${title}</h3><table>${text.trim().split('\n').map(toRow).join('')}</table>`
}

/** Despite their similar names, the first setting is about discs and the second about sleeves. */
export const gradingRules = {
  record_score_rules: gradeTable(
    '唱片评级',
    `
M：全新未拆封。
NM：近乎全新，没有可见的播放痕迹。
VG+：有极轻的发丝划，不影响聆听。
VG：有可见划痕，安静的段落可能听到轻微底噪。
G+ 及以下：底噪明显，但不跳针。
`,
  ),
  record_scoring_rules: gradeTable(
    '外套评级',
    `
M：全新。
NM：边角平整，没有折痕。
VG+：轻微的使用痕迹或圆形压痕。
VG：边角磨损，可能有小处开胶或字迹。
G+ 及以下：明显磨损、破损或修补。
`,
  ),
}

export const pointsRules = articleHtml(`
# 如何获得积分
首次签到得 20 分，连续签到每天多得 5 分，最多叠加 6 次；订单完成后，每消费 1 元得 1 分，首单另加 100 分；推荐会员首次得 200 分，之后每次 100 分。
# 如何使用
积分可以在积分商城兑换周边与优惠券。积分自获得之日起一年内有效。
`)

/** Shown below the description of every product. */
export const productFooter = articleHtml(`
# 关于包装
唱片与封套分开装袋，外层为加厚瓦楞纸盒，四角有护边。
# 关于售后
签收后七天内，未拆封商品可以退换；播放有跳针等质量问题，请附上视频联系客服。
`)

/** For users who organise community group buying. */
export const communityGroupTexts = {
  OPEN_GROUP: articleHtml(`
# 如何开团
选择一件支持社区团购的商品，设置自提点和截止时间，把链接发给邻居。人数达到后统一发货到自提点。
`),
  Head_Agreement: articleHtml(`
# 合伙人协议
合伙人应如实介绍商品，及时通知取货，不得代收货款。佣金在订单完成后结算，可随时提现。
`),
}
