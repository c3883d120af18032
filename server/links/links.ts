export const LINK_PAGE_PATH = '/partner/links'

export interface Link {
  text: string
  /** How users get to the page, which isn't linked in the app. */
  origin: '运营链接' | '分享卡片' | '程序码' | '应用内无入口'
  /** Route with its query. */
  route: string
  /**
   * Data in a program code, the QR code that opens a page of the app: values joined by "_". If set, the page of links
   * shows the code instead of a plain link.
   */
  scene?: string
}

interface Subject {
  title: string
  links: Link[]
  /** Steps taken by staff, sellers or partners in production, and how the stand-in server simulates them. */
  simulatedSteps: { what: string; how: string }[]
}

/**
 * Everything that can be tried out but isn't reachable from within the app, by subject. Add an entry for each page that
 * nothing in the app links to, and for each step that the stand-in server takes on behalf of others.
 */
export const subjects: Subject[] = [
  {
    title: '唱片库',
    links: [
      { text: '热售唱片', origin: '运营链接', route: 'library/hot/index' },
      { text: '榜单：2020年代最佳华语专辑', origin: '运营链接', route: 'library/rankList/index?id=8&title=2020s' },
      { text: '黑胶老唐分享的唱片', origin: '分享卡片', route: 'library/detail/index?isShare=true&id=1&userId=301' },
      { text: '年份分类', origin: '应用内无入口', route: 'library/year/index' },
      { text: '商品分类（由表单打开）', origin: '应用内无入口', route: 'library/category/category' },
      {
        text: '版本授权商信息（由表单打开）',
        origin: '应用内无入口',
        route: 'library/editorContent/editorContent?type=3',
      },
      { text: '唱片导入', origin: '应用内无入口', route: 'library/import/index' },
      { text: '选择演唱明星', origin: '应用内无入口', route: 'myPost/stars/index' },
      { text: '发布的唱片求购', origin: '应用内无入口', route: 'myPost/articleList/index?type=42&purchaseType=1' },
      { text: '发布的周边求购', origin: '应用内无入口', route: 'myPost/articleList/index?type=42&purchaseType=2' },
      {
        text: '发布的排行榜总结',
        origin: '应用内无入口',
        route: 'myPost/articleList/index?type=41&rankId=8&rankTitle=2020年代最佳华语专辑',
      },
      { text: '欣赏视频卡片', origin: '应用内无入口', route: 'myPost/videos/index' },
      {
        text: '分享出来的欣赏视频',
        origin: '分享卡片',
        route: 'library/swiperPlayVideo/swiperPlayVideo?videoId=video-relay-1',
      },
    ],
    simulatedSteps: [
      { what: '审核唱片、版本、艺术家、文章和欣赏视频', how: '提交后几秒通过；名称里有“退回”的会被退回' },
    ],
  },
  {
    title: '互动',
    links: [
      {
        text: '分享出来的动态',
        origin: '分享卡片',
        route: 'office/detail/detail?contentId=51&sourceType=2&isDistance=1',
      },
      { text: '一条评论和它的回复', origin: '应用内无入口', route: 'office/comments/comments?commentId=2' },
      { text: '投票', origin: '应用内无入口', route: 'office/voteList/voteList' },
      { text: '创建话题', origin: '应用内无入口', route: 'office/diary/diary' },
      { text: '我的收藏', origin: '应用内无入口', route: 'topics/collection/collection' },
      {
        text: '朋友分享的直播间',
        origin: '分享卡片',
        route: 'pages/liveMiddle/liveMiddle?id=7&isShare=true&userId=301',
      },
      { text: '有两段回放的直播间', origin: '运营链接', route: 'pages/liveMiddle/liveMiddle?id=9' },
      { text: '直播间海报', origin: '程序码', route: 'pages/liveMiddle/liveMiddle', scene: '8' },
    ],
    simulatedSteps: [],
  },
  {
    title: '商城',
    links: [
      { text: '官方发行', origin: '运营链接', route: 'product/list/list?isOfficial=1&title=官方发行' },
      { text: '唱片养护专场', origin: '运营链接', route: 'product/list/list?id=6&title=唱片养护' },
      { text: '领券中心', origin: '运营链接', route: 'product/coupon/coupon' },
      { text: '商品分类与商品', origin: '运营链接', route: 'pages/sort/sort' },
      { text: '商品分类一览', origin: '运营链接', route: 'pages/fenlei/fenlei' },
      {
        text: '从外滩唱片行分享的商品',
        origin: '分享卡片',
        route: 'product/detail/detail?id=1&isShare=true&userId=301&merchantId=2',
      },
      {
        text: '黑胶老唐收到的商品评价',
        origin: '应用内无入口',
        route: 'product/reviews/index?sellerId=301&searchType=1',
      },
      { text: '黑胶老唐的卖家评分', origin: '应用内无入口', route: 'product/reviews/index?sellerId=301&searchType=3' },
      { text: '提货人信息', origin: '应用内无入口', route: 'product/info/info' },
      { text: '商品海报', origin: '程序码', route: 'product/detail/detail', scene: '1_2' },
      { text: '退款列表', origin: '应用内无入口', route: 'mine/refund/refundlist/refundlist' },
    ],
    simulatedSteps: [
      {
        what: '支付',
        how: '在收银台自己选“支付”、“付款，10 秒后到账”、“付款，100 秒后到账”或“取消”；100 元以内的充值用手机支付面板',
      },
      {
        what: '卖家回复出价',
        how: '几秒后：低于半价拒绝，九折起同意，其余还价；出给黑胶老唐的价等他自己登录后回复',
      },
      { what: '代购', how: '几秒后答复并报出手续费；备注里有“退回”的会被拒绝' },
      { what: '未付款的订单', how: '30 分钟后自动取消' },
      { what: '鉴定', how: '收到后几秒出结果，总是正品；接受还是退款由买家决定' },
      { what: '卖家发货', how: '付款或接受鉴定后几秒；黑胶老唐和其他能登录的卖家自己发货' },
      { what: '门店备货与交付', how: '各需几秒；外滩唱片行由店员小周交付' },
      { what: '经阿森的小店下的单', how: '不会自动处理：发货、交付和售后都等他自己（13800000005）在门店管理里操作' },
      {
        what: '售后审核、收货与退款',
        how: '每步几秒；原因选“其他原因”又没有凭证的，卖家会拒绝。能登录的卖家和店员自己审核',
      },
      { what: '确认收货', how: '发货 15 天后自动确认' },
    ],
  },
  {
    title: '推广',
    links: [
      { text: '合伙人招募', origin: '应用内无入口', route: 'promote/info/info' },
      { text: '推广中心（13800000005 有客户和佣金）', origin: '应用内无入口', route: 'promote/team/team' },
      { text: '成交订单', origin: '应用内无入口', route: 'promote/balance/balance' },
      { text: '收入示例', origin: '应用内无入口', route: 'promote/income/income' },
      { text: '添加银行卡', origin: '应用内无入口', route: 'promote/withdrawal/addcard/addcard' },
    ],
    simulatedSteps: [
      {
        what: '审核推广申请',
        how: '立即通过；手机号尾号是 9 的要填全部资料，几秒后通过；尾号是 8 的打开推广中心就加入',
      },
      { what: '结算佣金', how: '好友付款后待结算，确认收货后可提现，全额退款后取消' },
      { what: '识别证件照片', how: '每张照片读出不同的内容；文件名以 unreadable 开头的无法识别' },
      { what: '审核银行卡', how: '几秒后通过；卡号以 0000 结尾的会失败' },
      { what: '审核提现与打款', how: '几秒后到账；金额以 .44 结尾的会退回' },
    ],
  },
  {
    title: '钱包与会员',
    links: [
      { text: '余额详情', origin: '应用内无入口', route: 'wallet/balanceDetailed/balanceDetailed' },
      { text: '充值卡激活成功', origin: '应用内无入口', route: 'wallet/rechargeSuccess/index' },
    ],
    simulatedSteps: [
      { what: '充值卡', how: '卡号 60010001，密码 123456，面值 100 元' },
      { what: '购买会员', how: '在微信小程序里支付，这里由浏览器打开它的支付页' },
    ],
  },
  {
    title: '积分商城',
    links: [
      { text: '积分加现金兑换的商品', origin: '应用内无入口', route: 'integralshop/detail/detail?id=81' },
      { text: '只用积分兑换的商品', origin: '应用内无入口', route: 'integralshop/detail/detail?id=83' },
      {
        text: '从外滩唱片行分享的积分商品',
        origin: '分享卡片',
        route: 'integralshop/detail/detail?id=84&isShare=true&userId=301&merchantId=2',
      },
      { text: '积分商品海报', origin: '程序码', route: 'integralshop/detail/detail', scene: '82_2' },
      { text: '兑换清单', origin: '应用内无入口', route: 'integralshop/cart/cart' },
      { text: '积分订单', origin: '应用内无入口', route: 'integralshop/order/order?orderType=11' },
    ],
    simulatedSteps: [{ what: '送积分', how: '订单完成时按实付金额每元 1 分，首单另加 100 分；之后退款会扣回' }],
  },
  {
    title: '活动',
    links: [
      { text: '限时秒杀', origin: '运营链接', route: 'activity/seckill/seckill?merchantId=1' },
      { text: '新人专区', origin: '运营链接', route: 'activity/newbornZone/newbornZone?merchantId=1' },
      { text: '社区团购', origin: '运营链接', route: 'product/groupList/groupList?merchantId=1' },
      { text: '全民砍价', origin: '运营链接', route: 'activity/bargain/index/index?merchantId=1' },
      { text: '拼团', origin: '运营链接', route: 'activity/group/index/index?merchantId=1' },
      {
        text: '朋友的砍价',
        origin: '分享卡片',
        route: 'activity/bargain/kjDetail/kjDetail?id=5&proid=2&userId=302&merchantId=1',
      },
      {
        text: '朋友的拼团',
        origin: '分享卡片',
        route: 'activity/group/ptDetail/ptDetail?id=1&acid=301&isShare=true&merchantId=1',
      },
      {
        text: '已经结束的秒杀',
        origin: '分享卡片',
        route: 'activity/seckillDetails/seckillDetails?id=10&acid=207&isShare=true&userId=301&merchantId=1',
      },
      {
        text: '不再提供的团购',
        origin: '分享卡片',
        route: 'product/groupDetail/groupDetail?id=1&acid=199&isShare=true&userId=301&merchantId=1',
      },
      {
        text: '阿森的小店（13800000005 往里添加商品）',
        origin: '分享卡片',
        route: 'mine/shop/shop?merchantId=1&shopId=12&isShare=true&userId=348',
      },
      {
        text: '还没有商品的小店',
        origin: '分享卡片',
        route: 'mine/shop/shop?merchantId=1&shopId=13&isShare=true&userId=301',
      },
      { text: '秒杀海报', origin: '程序码', route: 'activity/seckillDetails/seckillDetails', scene: '51_203_1' },
    ],
    simulatedSteps: [
      { what: '活动的开始与结束', how: '每种活动每 5 分钟有一场开始、一场结束；秒杀纪念T恤是其中一场' },
      { what: '新用户', how: '用没有下过单的手机号登录' },
      {
        what: '帮忙砍价的朋友',
        how: '发起砍价 8 秒后开始，每 3 秒来一位，直到底价；回到页面时可见。防静电内袋没有人来帮，1 分钟后过期',
      },
      { what: '参团的人', how: '付款后每 4 秒来一位，直到满员。防静电内袋的团没有人来，1 分钟后失败并退款' },
    ],
  },
  {
    title: '处方药',
    links: [
      { text: '处方审核中', origin: '应用内无入口', route: 'prescription/audit/audit?orderId=20001835&drugNo=CF0002' },
      { text: '没有开出的处方', origin: '应用内无入口', route: 'prescription/audit/audit?orderId=20001835' },
      { text: '上传处方', origin: '应用内无入口', route: 'prescription/prescriptionInformation/index' },
      { text: '在线抓药（示例）', origin: '应用内无入口', route: 'product/medicine/medicine' },
      { text: '外部药房', origin: '应用内无入口', route: 'product/duvorel/duvorel?orderId=25' },
    ],
    simulatedSteps: [
      { what: '医生问诊', how: '排队几秒后回复，再过几秒开方；问卷里填了过敏药品的会被拒绝，可以重新开方' },
      { what: '处方审核', how: '处方编号末位是 1 的通过，是 3 的拒绝，其余一直在审核' },
    ],
  },
  {
    title: '卖家与门店',
    links: [
      { text: '完善资料（成为卖家）', origin: '应用内无入口', route: 'supplier/information/index' },
      {
        text: '门店管理（13800000003 是外滩唱片行的店员，13800000005 是小店店主）',
        origin: '应用内无入口',
        route: 'merchant/index',
      },
    ],
    simulatedSteps: [
      { what: '审核寄卖的唱片和周边', how: '提交后几秒通过并上架；标题里有“退回”的会被退回' },
      { what: '审核商家信息与开户', how: '提交后几秒通过，再过几秒开户；联系人手机号以 0000 结尾的会退回' },
      { what: '审核分账与认证申请', how: '几秒后通过；联系电话以 0000 结尾的会退回' },
    ],
  },
  {
    title: '账号与其他',
    links: [
      { text: '开团提醒', origin: '应用内无入口', route: 'mine/remind/remind' },
      { text: '浏览足迹', origin: '应用内无入口', route: 'mine/footprint/footprint' },
      { text: '提现与结算规则', origin: '应用内无入口', route: 'activity/content/content?id=txjsgz&type=2' },
      { text: '特色专题', origin: '应用内无入口', route: 'pages/topiclist/topiclist' },
      { text: '运营文章：第一次买黑胶', origin: '分享卡片', route: 'activity/content/content?id=1&type=1' },
      { text: '黑胶老唐的粉丝', origin: '应用内无入口', route: 'mine/fans/index?userId=301' },
      { text: '黑胶老唐关注的人', origin: '应用内无入口', route: 'mine/follow/index?userId=301&type=11' },
      { text: '我关注的商家', origin: '应用内无入口', route: 'mine/follow/index?isBusiness=true&type=60' },
      { text: '网页版登录', origin: '应用内无入口', route: 'htmllogin/login/login' },
      { text: '启动日志', origin: '应用内无入口', route: 'pages/logs/logs' },
      { text: '取货码', origin: '程序码', route: 'pages/web/web', scene: '628104' },
      { text: '好友邀请', origin: '程序码', route: 'pages/authorize/authorize', scene: '301_isPromote' },
      { text: '只记录推荐人', origin: '程序码', route: 'pages/empty/empty', scene: '301' },
    ],
    simulatedSteps: [
      { what: '短信验证码', how: '手机号的后六位，不会真的发送' },
      { what: '登录密码', how: '与验证码相同' },
      { what: '微信、地图、相机与推送', how: '由浏览器代替' },
    ],
  },
]
