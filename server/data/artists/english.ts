import { inDays, thisWeek } from '../time'
import type { SampleArtist } from './sample'

export const englishArtists: SampleArtist[] = [
  {
    name: 'Ada Merrow & The Slow Ferries', chinese: '艾达·梅罗与慢渡轮', from: '美国', sex: '组合', languages: '英语', genre: '民谣、摇滚', styles: '民谣摇滚、独立民谣',
    brief: '七十年代初活跃于港口小镇的民谣摇滚乐队。从不坐飞机，巡演全靠渡轮，所以总是迟到。',
    albums: [
      {
        title: 'Songs for an Empty Swimming Pool, Recorded Live at the Old Harbour Customs House', chinese: '空泳池之歌', date: '1974', label: 'Pier Nine Records', category: '现场录音', versions: 7, sleeve: 41,
        about: '泳池放干了水，乐队站在池底演奏，听众坐在池边，把脚垂下来。自然混响长达四秒，所有快歌都只好改成慢歌，结果比原来更好。',
      },
      {
        title: 'Low Tide Almanac', chinese: '低潮年历', date: '1971-05', label: 'Pier Nine Records', tracks: 12, songs: 'January Fog、February Rope、March of the Gulls、April Unlocked、May, Maybe、June on the Jetty、Slow July、August (Gone Swimming)、September Bell、October Tar、November Lamp、December Harbour',
        about: '十二首歌，一个月一首。八月那首只有一分钟，因为大家都去游泳了。',
      },
    ],
  },
  {
    name: 'The Lantern Clerks', chinese: '提灯职员', from: '英国', sex: '组合', languages: '英语', genre: '电子', styles: '合成器浪潮、缓拍',
    brief: '两位前档案管理员。所有曲目按编号归档，偶尔借出。',
    albums: [
      {
        title: 'Paper Lanterns', chinese: '纸灯', date: '2011-10-08', label: 'Filing Cabinet', versions: 4,
        about: '用打字机和复印机做节奏，旋律却意外地温暖。第一次听会以为它很冷，第三次听才发现灯一直亮着。',
      },
      {
        title: 'Office Hours of the Moon', chinese: '月亮的办公时间', date: '2014-02-28', label: 'Filing Cabinet', tracks: 8,
        about: '晚上九点到早上五点之间写成的八首曲子，附有一张考勤表。',
      },
    ],
  },
  {
    name: 'Vale/Marrow', chinese: '谷与髓', from: '美国', sex: '组合', languages: '英语', genre: 'R&B', styles: '新灵魂、另类R&B',
    brief: '歌手 Vale 与贝斯手 Marrow 的双人组合。两人坚持名字中间那条斜线要读出来。',
    albums: [
      {
        title: 'R&B', sleeve: 36, date: '2020-02-07', label: 'Slash Tapes', versions: 3, tracks: 10,
        about: '片名最直白的一张，内容却不是。十首歌里只有一首有完整的副歌，其余的都停在快要说出口的地方。',
      },
      {
        title: 'Slow Elevator', chinese: '慢电梯', date: '2023-06-16', label: 'Slash Tapes',
        about: '每首歌升高半个音，到顶楼时刚好回到最初的调。听完一遍，再坐一趟。',
      },
      {
        title: '//', date: '2017-09-29', label: 'Slash Tapes', category: 'EP与单曲', versions: 2,
        about: '出道小碟。唱片店的电脑打不出它的名字，店员只好手写了一张标签。',
      },
    ],
  },
  {
    name: 'Clementine Oakes', chinese: '克莱门汀·奥克斯', from: '美国', sex: '女', languages: '英语', genre: '灵魂与放克、R&B', styles: '灵魂、福音',
    brief: '面包店老板的女儿，在教堂学会唱歌，在厨房学会掌握时间。',
    albums: [
      {
        title: 'Kitchen Radio', chinese: '厨房收音机', date: '1969-11', label: 'Maple Street Sound', versions: 6, songs: 'Kitchen Radio、Flour on the Dial',
        about: '铜管像刚出炉的面包，又亮又软。鼓手说整张唱片的速度是按揉面来定的。',
      },
      {
        title: 'Sunday Shoes', chinese: '礼拜天的鞋', date: '1971', label: 'Maple Street Sound', songs: 'Sunday Shoes、Blisters',
        about: '从教堂门口唱到车站，一面虔诚，一面出走。《Blisters》后来被采样过不下二十次。',
      },
    ],
  },
  {
    name: 'Harlan Tetch Trio', chinese: '哈兰·泰奇三重奏', from: '美国', sex: '组合', languages: '纯音乐', genre: '爵士', styles: '冷爵士、硬波普',
    brief: '钢琴三重奏，以停顿著称。有人说他们一晚上卖的是寂静，附赠音乐。',
    albums: [
      {
        title: 'After the Rain Stopped Counting', chinese: '雨不再计数之后', date: '1961', label: 'Cellar Door', versions: 8,
        about: '单声道时代的一张安静名盘。低音提琴离话筒很近，听得见手指离开琴弦。原版封套印反了一面，正确的反而更少见。',
      },
      {
        title: 'Blue Ladder', chinese: '蓝梯', date: '1964-04', label: 'Cellar Door',
        about: '一次录完，没有排练，谱子写在餐巾上。那张餐巾如今被装裱起来，挂在录音室的门口。',
      },
      {
        title: 'Tetch at the Tollgate', chinese: '泰奇在收费站', date: '1966-08', label: 'Cellar Door', category: '现场录音',
        about: '俱乐部开在收费站旁，每隔几分钟就有硬币落下的声音。三重奏把它当成了第四位乐手。',
      },
    ],
  },
  {
    name: 'Tobias Quillfeather', chinese: '托拜厄斯·奎尔费瑟', from: '加拿大', sex: '男', languages: '英语', genre: '乡村、民谣', styles: '另类乡村、美式根源',
    brief: '果园主，每年摘完苹果才开始写歌。嗓子像一扇该上油的木门。',
    albums: [
      {
        title: 'Miles from the Orchard', chinese: '离果园很远', date: '1978-10', label: 'Windfall Records',
        about: '唯一一张在外地录的专辑，首首都在想家。踏板钢琴由他的邻居演奏，录完就开车回去喂牛了。',
      },
      {
        title: 'Frost Warning', chinese: '霜冻预警', date: '1981', label: 'Windfall Records', lacks: ['ratings'],
        about: '歉收那年的作品。调子低了，玩笑却多了起来。',
      },
    ],
  },
  {
    name: 'Rust Cathedral', chinese: '锈教堂', from: '瑞典', sex: '组合', languages: '英语', genre: '金属', styles: '厄运金属、重金属',
    brief: '四位造船工人。最慢的一首歌有十九分钟，只有三个和弦，每个都焊得很牢。',
    albums: [
      {
        title: 'Iron Psalms', chinese: '铁诗篇', date: '1986-06', label: 'Drydock', versions: 4, tracks: 5, minutes: 58, songs: 'Keel、Iron Psalm、Rivet Hymn、Ballast、Drydock Mass',
        about: '在干船坞里录音，回声要七秒才散。第一张封套用的是真铁锈，收藏者请戴手套。',
      },
    ],
  },
  {
    name: 'Dotty Marchbanks', chinese: '多蒂·马奇班克斯', from: '英国', sex: '女', languages: '英语', genre: '摇滚', styles: '朋克、后朋克',
    brief: '前交通协管员，把罚单背面写满了歌词。',
    albums: [
      {
        title: 'No Parking', chinese: '禁止停车', date: '1979-08', label: 'Double Yellow', versions: 5, tracks: 11, minutes: 19, songs: 'No Parking、Loading Only、Ticket',
        about: '十一首歌，加起来不到二十分钟，没有一首在原地停留。黄色彩胶是首版，黑色的反而是后来补的。',
      },
      {
        title: 'No Parking (Demos)', chinese: '禁止停车（小样）', date: thisWeek(2), label: 'Double Yellow', category: '精选集', versions: 1,
        about: '小样带在车库里躺了四十多年，被一只猫找到。粗糙、慌张，而且好听。',
      },
    ],
  },
  {
    name: 'Marigold Static', chinese: '金盏花噪音', from: '澳大利亚', sex: '组合', languages: '英语', genre: '摇滚', styles: '盯鞋、迷幻摇滚',
    brief: '三把吉他，两只效果器，一台永远在找台的收音机。',
    albums: [
      {
        title: 'Everything Was Slightly Out of Focus and Nobody Seemed to Mind at All', chinese: '一切都有点失焦，而似乎没有人介意', date: '1993-03-19', label: 'Halo Effect', versions: 3,
        about: '层层叠叠的失真之下，其实是很简单的情歌。把音量开到邻居来敲门之前的那一格，刚刚好。',
      },
      {
        title: 'Sunprint', chinese: '日光印相', date: inDays(10), label: 'Halo Effect', versions: 2, lacks: ['ratings'],
        about: '重组后的第一张新专辑，封面由阳光直接晒成，每张颜色略有差别。',
      },
    ],
  },
  {
    name: 'Big Ezra Loam', chinese: '大埃兹拉·洛姆', from: '美国', sex: '男', languages: '英语', genre: '布鲁斯', styles: '三角洲布鲁斯、电声布鲁斯',
    brief: '邮差，送信路上写歌。吉他少一根弦，从来没有补上。',
    albums: [
      {
        title: 'Return to Sender’s Porch', chinese: '退回门廊', date: '1959-09', label: 'Red Clay', versions: 4,
        about: '在邮局后院录音，狗叫了三次，只剪掉一次。听到第二面，你会想给很久没联系的人写信。',
      },
      {
        title: 'Five Strings Will Do', chinese: '五根弦够了', date: '1963', label: 'Red Clay',
        about: '第一次插上电，音箱是从收音机上拆的。声音毛茸茸的，像一件穿旧的外套。',
      },
    ],
  },
  {
    name: 'The Breadfruit Signals', chinese: '面包果信号', from: '牙买加', sex: '组合', languages: '英语', genre: '雷鬼', styles: '根源雷鬼、回响',
    brief: '港口电报局的五位同事。节奏像等待回电的人在敲桌子。',
    albums: [
      {
        title: 'Harbour Telegraph', chinese: '港口电报', date: '1975-02', label: 'Tidewire', versions: 5,
        about: '低音走得很慢，回声走得更慢。混音师把磁带绕过门把手，才得到那段著名的延迟。',
      },
    ],
  },
]
