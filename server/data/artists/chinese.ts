import { inDays, thisWeek } from '../time'
import type { SampleArtist } from './sample'

export const chineseArtists: SampleArtist[] = [
  {
    name: '林雾', english: 'Lin Wu', otherNames: '小雾', realName: '林舞', from: '中国大陆', sex: '女',
    languages: '普通话、闽南话', genre: '民谣、流行', styles: '独立民谣、室内流行', related: '北岸四重奏、半夏、许愿机、三号码头合唱团',
    brief: '在闽南一座海边小镇长大，做过三年邮局职员。她的歌多写信件、渡船和天气，录音里常能听见窗外的声音。',
    albums: [
      {
        title: '潮汐邮局', english: 'Tidal Post Office', date: '2023-09-15', label: '南窗唱片/South Window Records', with: '北岸四重奏', versions: 8, sleeve: 101, tracks: 7, minutes: 32,
        songs: '潮汐邮局/Tidal Post Office、给六月的明信片、没有寄出的信/Unsent、渡船时刻表、风把地址吹走了，邮差在堤坝上坐了一个下午/The Wind Took the Address、雾号/Foghorn、晚安，灯塔',
        about: '海边的小邮局停业前的最后一个夏天，林雾带着一台四轨录音机住了进去。七首歌录在分拣台与海堤之间，潮声、邮戳声和渡船的汽笛都留在了带子上。弦乐由北岸四重奏在同一间屋子里补录，没有使用任何人工混响。',
      },
      {
        title: '山间小站', english: 'Mountain Halt', date: '2019-05-10', label: '南窗唱片/South Window Records', versions: 4,
        about: '首张专辑。每首歌对应一个已经撤销的火车站，歌词写在旧车票的背面，后来这些车票被印进了内页。',
      },
      {
        title: '未寄出的夏天', english: 'Summer, Unsent', date: thisWeek(5), category: 'EP与单曲', label: '南窗唱片/South Window Records', versions: 2, tracks: 5,
        about: '《潮汐邮局》时期留下的五首歌，重新整理后以 10 英寸小碟发行。最后一首只有一把吉他和一场雨。',
      },
    ],
  },
  {
    name: '沈沉舟', english: 'Shen Chenzhou', from: '中国大陆', sex: '男', languages: '普通话、闽南话', genre: '爵士、灵魂与放克', styles: '融合爵士、人声爵士、灵魂',
    brief: '歌手、键盘手。早年在货轮上当过水手，三十岁才第一次进录音室。嗓音低而松，唱得像在跟人商量事情。',
    albums: [
      {
        title: '盐与灯塔', sleeve: 110, date: '2021-04-02', label: '深水埗录音社/Deep Water Sessions', versions: 5, songs: '盐与灯塔、守夜人、凌晨三点的刷子',
        about: '一张关于守夜的唱片。节奏组在凌晨一点到五点之间录音，灯只开一盏，鼓手全程用刷子。听到第二面时，你会忘记它是一张爵士唱片。',
      },
      {
        title: '凌晨两点的厨房', english: 'Kitchen, 2 A.M.', date: '2017-11-24', label: '深水埗录音社/Deep Water Sessions',
        about: '在自家厨房录成，冰箱的低鸣被调成了降 B 调，正好是开场曲的主音。朋友们轮流来吃夜宵，也轮流留下一段独奏。',
      },
      {
        title: '退潮以后', english: 'After the Ebb', date: inDays(24), label: '深水埗录音社/Deep Water Sessions', versions: 2, lacks: ['ratings'],
        about: '四年来的第一张新作，预告里只说了一句话：这次有铜管。',
      },
    ],
  },
  {
    name: '阿卡夏', english: 'Akaxia', realName: '夏雅雯', from: '中国台湾', sex: '女', languages: '普通话', genre: '流行', styles: '华语流行、城市流行',
    brief: '九十年代末的电台常客。三张专辑之后退居幕后写歌，2015 年起又开始在小剧场演出。',
    albums: [
      {
        title: '橘子汽水', date: '1997', label: '彩虹桥音乐/Rainbow Bridge Music', versions: 6, tracks: 10, songs: '放学铃声、橘子汽水、最后一班公车',
        about: '一听就知道是夏天。十首歌写一个暑假，从放学铃声开始，到最后一班公车结束。当年卡带卖得比 CD 好，如今两样都不好找。',
      },
      {
        title: '公路旁的向日葵', english: 'Roadside Sunflowers', date: '1999-07', label: '彩虹桥音乐/Rainbow Bridge Music', songs: '公路旁的向日葵',
        about: '制作人把乐队拉到东海岸的民宿里住了两周，白天开车，晚上录音。同名曲的前奏其实是车门没有关好。',
      },
      {
        title: '电话亭', english: 'Phone Booth', date: '2001-02-14', label: '彩虹桥音乐/Rainbow Bridge Music', styles: '抒情', songs: '投币、长途',
        about: '告别之作。每首歌的长度都不超过一枚硬币能讲的时间，只有《长途》例外，它投了两枚。',
      },
    ],
  },
  {
    name: '周砚秋', english: 'Zhou Yanqiu', from: '中国大陆', sex: '女', languages: '纯音乐', genre: '古典', styles: '钢琴独奏、现代古典',
    brief: '钢琴家、作曲家。习惯在湿度计旁练琴，说木头比人更早知道要下雨。',
    albums: [
      {
        title: '雨季练习曲 第一册', english: 'Études for the Rainy Season, Book I', date: '2018-06', label: '墨池古典/Inkwell Classics', tracks: 12, minutes: 31, songs: '梅雨、太阳雨、过云雨、雷阵雨、毛毛雨、冻雨、山雨、骤雨、檐下雨、夜雨、细雨、雨停',
        about: '十二首短小的练习曲，各以一种雨命名。技巧藏在踏板里，听上去毫不费力，弹起来全是难处。',
      },
      {
        title: '雨季练习曲 第二册', english: 'Études for the Rainy Season, Book II', date: '2024-03', label: '墨池古典/Inkwell Classics', versions: 3, tracks: 8, minutes: 47, songs: '开窗、回南天、瓦上、积水、伞的重量、午后三点、开窗之二、晒木头',
        about: '比第一册更慢，也更大胆。其中三首要求演奏者打开窗户，录音师因此等了整整一个春天。',
      },
    ],
  },
  {
    name: '北岸四重奏', english: 'North Shore Quartet', from: '中国香港', sex: '组合', languages: '粤语、纯音乐', genre: '爵士', styles: '冷爵士、人声爵士',
    brief: '小号、钢琴、低音提琴与鼓，成军于一家打烊后的茶餐厅。每年只在冬天巡演。',
    albums: [
      {
        title: '夜班电车', english: 'Night Tram', date: '2019-06-21', label: '叮当唱片/Ding Dong Records', versions: 4, songs: '总站、石水渠、旧街市口、天桥底、避风塘、末班车',
        about: '沿着一条电车线写成的组曲，每站一首。第二面第三曲里的铃声不是采样，是末班车真的经过了录音室楼下。',
      },
      {
        title: '渡轮时刻', english: 'Ferry Hours', date: '2015-12-01', label: '叮当唱片/Ding Dong Records', category: '现场录音',
        about: '在一艘停航的渡轮上现场录音，听众三十二人。风大的时候乐手会多等半拍，录音里听得出来。',
      },
    ],
  },
  {
    name: '铁皮屋乐队', english: 'The Tin House', from: '中国台湾', sex: '组合', languages: '普通话、闽南话', genre: '摇滚', styles: '独立摇滚、车库摇滚',
    brief: '四个同乡在顶楼加盖的铁皮屋里练团，邻居投诉了六年，后来成了他们的第一批歌迷。',
    albums: [
      {
        title: '台风假', english: 'Typhoon Day', date: '2008-08-08', label: '顶楼唱片/Rooftop Records', versions: 24, tracks: 9, minutes: 36, songs: '台风假、停班停课、铁皮',
        about: '停班停课的那天下午，一次录完。雨打在铁皮上的声音盖过了镲片，他们索性把镲片收了起来。此后每逢周年都有新的压片，乐迷之间有一张不断变长的版本清单。',
      },
      {
        title: '海线慢车', english: 'Coast Line Local', date: '2012-04-20', label: '顶楼唱片/Rooftop Records',
        about: '比上一张慢，也宽。吉他不再抢话，贝斯第一次走在前面，像一列每站都停的火车。',
      },
      {
        title: '顶楼加盖', english: 'One More Storey', date: '2022-10-28', label: '顶楼唱片/Rooftop Records', inReview: true,
        about: '铁皮屋拆除前的最后一次录音。成员们把墙板切成小块，随首批唱片送出，编号从 001 到 600。',
      },
    ],
  },
  {
    name: '白昼平原', english: 'Daylight Plains', from: '中国大陆', sex: '组合', languages: '蒙古语、纯音乐', genre: '摇滚、世界音乐', styles: '后摇滚、盯鞋',
    brief: '来自草原的五人乐队，把马头琴接进效果器。现场很少说话，灯光只有一种颜色。',
    albums: [
      {
        title: '草的方向', english: 'Where the Grass Leans', date: '2016-07-15', label: '北风厂牌/North Wind', versions: 5, tracks: 4, minutes: 53, songs: '草低下去、饮马/Watering Horses、两公里外、北坡/North Slope',
        about: '四首长曲，全长五十三分钟。录音时把麦克风埋进草里，低频来自两公里外的马群。',
      },
      {
        title: '零下三十度的回声', english: 'Echo at Minus Thirty', date: '2020-01-17', label: '北风厂牌/North Wind',
        about: '在冬牧场的空仓库里录成。气温太低，琴弦每首歌断一次，断掉的声音也留了下来。',
      },
    ],
  },
  {
    name: '陈阿满', english: 'Tan A-boan', from: '中国台湾', sex: '女', languages: '闽南话', genre: '流行', styles: '抒情',
    brief: '六十年代走红于港口歌厅，声音里有海风和一点点沙。留下的录音不多，每一张都有人在找。',
    albums: [
      {
        title: '港边的灯', english: 'Harbour Lights at Dusk', date: '1968', label: '大员唱片/Tayoan Records', versions: 4,
        about: '歌厅乐队全员同期录音，一首歌只有两次机会。第一面结尾的掌声来自码头工人，他们刚好下班。',
      },
      {
        title: '月娘照着旧街', english: 'Moon over the Old Street', date: '1972-09', label: '大员唱片/Tayoan Records', lacks: ['credits'], tracks: 10,
        about: '中秋前赶制的十首歌，编曲者姓名已不可考。封套背面印着一张没有写完的歌词。',
      },
    ],
  },
  {
    name: '罗湛青', english: 'Law Cham-ching', from: '中国香港', sex: '男', languages: '粤语', genre: '流行', styles: '粤语流行、合成器流行',
    brief: '白天画建筑图纸，晚上写歌。他说副歌就是阳台：不必大，但要看得见远处。',
    albums: [
      {
        title: '霓虹以后', english: 'After Neon', date: '1986-12', label: '海傍唱片/Praya Records', versions: 6,
        about: '合成器与管弦乐各占一半，唱的是招牌熄灭以后的街道。当年的评论说它太安静，三十年后它成了深夜电台的片头。',
      },
      {
        title: '最后一班小巴', english: 'Last Minibus', date: '1989-03', label: '海傍唱片/Praya Records',
        about: '每首歌都有一个乘客。听到最后你会发现，他们坐的是同一辆车。',
      },
    ],
  },
  {
    name: '老槐说唱队', from: '中国大陆', sex: '组合', languages: '四川话、普通话', genre: '嘻哈', styles: '方言说唱、爵士说唱',
    brief: '三个茶馆常客和一位退休的锣鼓师傅。歌词来自隔壁桌。',
    albums: [
      {
        title: '巷子口新闻', english: 'Alley News', date: '2018-09-09', label: '盖碗音乐/Gaiwan Music', tracks: 14, minutes: 44,
        about: '十四条“新闻”，没有一条上过报纸。节拍取自麻将、竹椅和开水壶，锣鼓师傅负责纠正所有人的拍子。',
      },
      {
        title: '下雨天不出摊', english: 'Closed on Rainy Days', date: thisWeek(3), label: '盖碗音乐/Gaiwan Music', versions: 2,
        about: '第二张专辑，茶馆搬了家，新闻也换了一批人。萨克斯手是送外卖时认识的。',
      },
    ],
  },
  {
    name: '顾云笙', english: 'Gu Yunsheng', from: '中国大陆', sex: '男', languages: '纯音乐', genre: '民族与戏曲', styles: '古琴',
    brief: '琴人，也修琴。每次录音只用一张琴、一支话筒，录前先把钟停掉。',
    albums: [
      {
        title: '松间四帖', english: 'Four Leaves among Pines', date: '1983', label: '清商唱片/Qingshang Records', versions: 3, tracks: 4, minutes: 38, songs: '听泉、空山、漏屋、煎茶',
        about: '四首琴曲，一面两首。录音地点是山中一座旧书院，屋顶漏雨，第三曲中能听见接水的瓦盆。',
      },
    ],
  },
  {
    name: '半夏', english: 'Banxia', from: '中国大陆', sex: '女', languages: '普通话、英语', genre: '流行、电子', styles: '独立流行、卧室流行',
    brief: '药学系毕业，歌名常取自药柜抽屉。一个人完成词曲、编曲和封面手工。', related: '林雾',
    albums: [
      {
        title: '当归不归', english: 'Angelica', date: '2022-03-21', label: '抽屉音乐/Drawer Music', tracks: 10, songs: '当归不归、抽屉',
        about: '卧室里录成的十首歌，鼓声来自药臼。唱得很轻，却句句听得清楚。',
      },
      {
        title: '三钱月光', english: 'Three Measures of Moonlight', date: thisWeek(1), label: '抽屉音乐/Drawer Music', versions: 3,
        about: '新专辑第一次请来真正的乐队，也第一次把音量推过了中线。留给安静的地方，依然安静。',
      },
      {
        title: '文火', english: 'Low Flame', date: inDays(45), category: 'EP与单曲', label: '抽屉音乐/Drawer Music', versions: 1, lacks: ['ratings', 'credits'], tracks: 3, songs: '文火',
        about: '三首歌的小碟，慢慢熬出来的。',
      },
    ],
  },
  {
    name: 'DJ 没电了', english: 'DJ Low Battery', from: '中国大陆', sex: '男', languages: '纯音乐', genre: '电子', styles: '低保真、缓拍',
    brief: '用二手市场淘来的玩具琴做舞曲。演出长度取决于电池。',
    albums: [
      {
        title: '百分之三', english: 'Three Percent', date: '2021-12-12', label: '充电中/Charging', lacks: ['picture'],
        about: '全部声音来自电量不足的设备：跑调的玩具琴、变慢的随身听，和一只说不完话的电子钟。',
      },
      {
        title: '晚安，服务器', english: 'Goodnight, Server', date: thisWeek(5), label: '充电中/Charging', versions: 2,
        about: '在机房的走廊里录下风扇声，再让它们慢慢入睡。适合最后一个离开办公室的人。',
      },
    ],
  },
  {
    name: '乌云大院', english: 'Dark Cloud Compound', from: '中国大陆', sex: '组合', languages: '普通话', genre: '摇滚', styles: '后朋克、朋克',
    brief: '住在同一个大院里的四个人，鼓手家有唯一的暖气。歌都很短，因为排练到六点要收摊。',
    albums: [
      {
        title: '拆', english: 'Demolish', date: '2004-10', label: '胡同口唱片/Lane End Records', versions: 5, tracks: 13, minutes: 26, songs: '拆、煤气罐、六点收摊、暖气费',
        about: '十三首歌，二十六分钟。第一版五百张由成员手工盖章，墨没干就装进了封套，所以每一张都不一样。',
      },
    ],
  },
  {
    name: '格桑落雪', from: '中国大陆', sex: '女', languages: '藏语、普通话', genre: '世界音乐、民谣', styles: '传统民谣', inReview: true,
    brief: '在雪山下的小学教书，放假时唱歌。歌里的地名都能在地图上找到，只是要走很久。',
    albums: [
      {
        title: '牦牛数到一百', english: 'Counting Yaks to a Hundred', date: '2014-08', label: '北风厂牌/North Wind',
        about: '摇篮曲和赶路的歌各占一面。孩子们负责合唱，第二首中途有人笑场，大家都觉得那一遍最好。',
      },
    ],
  },
  {
    name: '三号码头合唱团', english: 'Pier Three Choir', from: '中国大陆', sex: '组合', languages: '上海话、普通话', genre: '古典、民谣', styles: '合唱',
    brief: '退休领航员、纺织女工和他们的孙辈。排练从下午三点开始，到谁家该做饭了为止。',
    albums: [
      {
        title: '弄堂四季', english: 'Lane Seasons', date: '2010-05-01', label: '外滩录音/Bund Recordings', category: '现场录音', tracks: 16,
        about: '四季各四首，从晒被子唱到腌咸菜。指挥在最后一首里放下了手，让大家自己唱完。',
      },
    ],
  },
  {
    name: '许愿机', english: 'Wishing Machine', from: '新加坡', sex: '组合', languages: '普通话、英语', genre: '电子、流行', styles: '合成器流行、迪斯科', related: '半夏',
    brief: '一对姐弟和一台投币许愿机。演出时观众投币点歌，机器常常答非所问。',
    albums: [
      {
        title: '请投币', english: 'Insert Coin', date: '2017-08-18', label: '组屋唱片/Void Deck Records', versions: 4,
        about: '八十年代游乐场的灯光，配上二十一世纪的失眠。副歌密度极高，建议站着听。',
      },
      {
        title: '愿望已受理', english: 'Your Wish Is Being Processed', date: thisWeek(6), label: '组屋唱片/Void Deck Records', versions: 2,
        about: '等待了八年的回音。这一次机器学会了沉默，姐弟俩也学会了慢歌。',
      },
    ],
  },
]
