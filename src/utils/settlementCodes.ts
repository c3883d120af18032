/**
 * Banks and regions with the codes used for settlement accounts. Not for addresses: their regions come from the server.
 */

export interface Bank {
  /** Eight digits, including leading zeros. */
  code: string
  name: string
}
interface SettlementRegion {
  /** Four-digit code. */
  value: string
  label: string
}
interface SettlementProvince extends SettlementRegion {
  /** Cities. */
  children: SettlementRegion[]
}

const banks = `
01020000 中国工商银行
01030000 中国农业银行
01040000 中国银行
01050000 中国建设银行
03010000 交通银行
03020000 中信银行
03030000 中国光大银行
03040000 华夏银行
03050000 中国民生银行
03060000 广发银行
03134402 平安银行
03080000 招商银行
03090000 兴业银行
03100000 上海浦东发展银行
03130011 北京银行
03130012 天津银行
03130031 上海银行
03130032 江苏银行
03130050 重庆银行
03132102 大连银行
03132301 哈尔滨银行
03133201 南京银行
03133301 杭州银行
03133302 宁波银行
03133308 温州银行
03150000 恒丰银行
03160000 浙商银行
04615510 长沙银行`

/**
 * One province per line with its code, followed by its cities. Cities are numbered in this order: 1301, 1302 and so on
 * in province 0013. After a city with a code of its own, the numbers continue from that code. These are not the
 * national region codes.
 */
const provinces = `
0011北京市 北京市1100
0012天津市 天津市1200
0013河北省 石家庄 保定 沧州 承德 邯郸 衡水 廊坊 秦皇岛 唐山 邢台 张家口
0014山西省 太原 长治 大同 晋城 离石 临汾 朔州 忻州 阳泉 榆次 运城 晋中 吕梁
0015内蒙古自治区 呼和浩特 包头 阿拉善 巴彦淖尔 赤峰 呼伦贝尔 乌海 乌兰察布 锡林郭勒 兴安 鄂尔多斯 通辽 满洲里
0021辽宁省 沈阳 大连 鞍山 本溪 朝阳 丹东 抚顺 阜新 葫芦岛 锦州 辽阳 盘锦 铁岭 营口
0022吉林省 长春 白城 白山 吉林 辽源 四平 松原 通化 延边
0023黑龙江省 哈尔滨 大庆 大兴安岭 鹤岗 黑河 鸡西 佳木斯 牡丹江 七台河 齐齐哈尔 双鸭山 绥化 伊春
0031上海市 上海市3100
0032江苏省 南京 常州 淮安 连云港 南通 苏州 宿迁 泰州 无锡 徐州 盐城 扬州 镇江 胥浦 昆山
0033浙江省 杭州 宁波 湖州 嘉兴 金华 绍兴 台州 温州 舟山 衢州 丽水
0034安徽省 合肥 安庆 蚌埠 巢湖 池州 滁州 阜阳 淮北 淮南 黄山 六安 马鞍山 铜陵3414 芜湖 宣城 亳州 宿州
0035福建省 福州 厦门 龙岩 南平 宁德 莆田 泉州 三明 漳州
0036江西省 南昌 抚州 赣州 吉安 景德镇 九江 萍乡 上饶 新余 宜春 鹰潭
0037山东省 济南 青岛 滨州 德州 东营 菏泽 济宁 莱芜 聊城 临沂 日照 泰安 威海 潍坊 烟台 枣庄 淄博
0041河南省 郑州 安阳 焦作 鹤壁 开封 洛阳 南阳 平顶山 三门峡 商丘 新乡 信阳 许昌 周口 驻马店 漯河 濮阳 济源
0042湖北省 武汉 鄂州 恩施 黄冈 黄石 荆门 荆州 十堰 随州 咸宁 襄樊 孝感 神农架 天门 宜昌 三峡 潜江 仙桃
0043湖南省 长沙 常德 郴州 衡阳 怀化 娄底 邵阳 湘潭 湘西 益阳 永州 岳阳 张家界 株洲 吉首4331
0044广东省 广州 深圳 潮州 东莞 佛山 惠州 江门 揭阳 茂名 梅州 清远 汕头 汕尾 韶关 阳江 云浮 湛江 肇庆 中山 河源 珠海
0045广西壮族自治区 南宁 百色 北海 桂林 河池 柳州 梧州 玉林 崇左 防城港 贵港 贺州 来宾 钦州
0046海南省 海口 三亚 白沙 保亭 昌江 澄迈 儋州 定安 东方 乐东 临高 陵水 琼海 琼中 屯昌 万宁 文昌 五指山 洋浦
0050重庆市 重庆市5000
0051四川省 成都 巴中 达州 德阳 广安 广元 乐山 凉山 眉山 绵阳 南充 内江 攀枝花 遂宁 雅安 宜宾 自贡 泸州 阿坝 甘孜 资阳
0052贵州省 贵阳 安顺 毕节 六盘水 铜仁 遵义 黔东南 黔南 黔西南
0053云南省 昆明 西双版纳 保山 楚雄 大理 德宏 红河 丽江 临沧 怒江 曲靖 思茅 文山 玉溪 昭通 中甸 迪庆州
0054西藏自治区 拉萨 阿里 昌都 林芝 那曲 日喀则 山南 樟木口岸5424
0061陕西省 西安 安康 宝鸡 汉中 商洛 铜川 渭南 咸阳 延安 榆林
0062甘肃省 兰州 白银 定西 东风 合作 嘉峪关 金昌 酒泉 矿区 临夏 陇南 平凉 庆阳 天水 武威 张掖 甘南州
0063青海省 西宁 海东 海北6322 黄南 海南6325 果洛 玉树 海西
0064宁夏回族自治区 银川 中卫 固原 石嘴山 吴忠
0065新疆维吾尔自治区 乌鲁木齐 阿克苏 阿勒泰 巴州 博州 昌吉 哈密 和田 喀什 克拉玛依 马兰 石河子 塔城 吐鲁番 伊犁 克州 阿拉尔 五家渠
2003台湾省 台湾省9903
2001香港特别行政区 香港特别行政区9901
2002澳门特别行政区 澳门特别行政区9902`

const linesOf = (table: string) => table.trim().split('\n')

/** Banks in display order. */
export const bank = (): Bank[] =>
  linesOf(banks).map((line) => {
    const [code = '', name = ''] = line.split(' ')
    return { code, name }
  })

function parseProvince(line: string): SettlementProvince {
  const [province = '', ...cities] = line.split(' ')
  let cityCode = Number(`${province.slice(2, 4)}00`)
  const children = cities.map((city) => {
    // "铜陵3414" has a code of its own, "芜湖" doesn't.
    const [label = '', ownCode] = city.split(/(?=\d{4}$)/)
    cityCode = Number(ownCode ?? cityCode + 1)
    return { value: String(cityCode), label }
  })
  return { value: province.slice(0, 4), label: province.slice(4), children }
}

export const mArea = (): SettlementProvince[] => linesOf(provinces).map(parseProvince)
