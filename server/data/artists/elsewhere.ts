import { inDays, thisWeek } from '../time'
import type { SampleAlbum, SampleArtist } from './sample'

export const otherArtists: SampleArtist[] = [
  {
    name: '水沢ひより', chinese: '水泽日和', english: 'Mizusawa Hiyori', from: '日本', sex: '女', languages: '日语', genre: '流行', styles: '城市流行',
    brief: '八十年代的城市流行歌手，本职是地铁广播员。报站一样清楚的咬字，唱起情歌来格外动人。',
    albums: [
      {
        title: '青い踏切', chinese: '蓝色道口', english: 'Blue Crossing', date: '1983-11', label: '汐見レコード/Shiomi Records', versions: 8, sleeve: 24, tracks: 9, minutes: 41, songs: '青い踏切/Blue Crossing、改札口/Ticket Gate',
        about: '电钢琴一响就是黄昏。每首歌都发生在等火车经过的那几分钟里，副歌总是在栏杆升起时到来。',
      },
      {
        title: '真夜中のプールサイド', chinese: '午夜泳池边', english: 'Poolside at Midnight', date: '1984-07', label: '汐見レコード/Shiomi Records', versions: 5,
        about: '比前作更亮、更湿润。录音师在合成器上放了一杯水，据说这就是那些涟漪般的颤音的由来。',
      },
      {
        title: '長い坂', chinese: '长坡', english: 'The Long Slope', date: '1988-02', label: '汐見レコード/Shiomi Records',
        about: '告别舞台前的作品，节奏慢了下来，像推着自行车上坡的人。',
      },
    ],
  },
  {
    name: '有明テープ研究会', chinese: '有明磁带研究会', english: 'Ariake Tape Society', from: '日本', sex: '组合', languages: '纯音乐', genre: '电子', styles: '氛围、实验电子',
    brief: '住宅区居民自发的录音小组，会费是每月一盘空白带。',
    albums: [
      {
        title: '団地の音', chinese: '住宅区的声音', english: 'Sounds of the Estate', date: '1987-04', label: '自主制作/Self-released', versions: 3,
        about: '晾衣杆、电梯、傍晚的广播，被剪成一条条很长的环。放着它做家务，会分不清哪些声音是自己家的。',
      },
      {
        title: '回覧板', chinese: '传阅板', english: 'Circular', date: '1991', label: '自主制作/Self-released', category: '精选集',
        about: '一盘磁带在一百二十户人家之间传了一年，每家加录三十秒。这是最后回到第一家时的样子。',
      },
    ],
  },
  {
    name: '灯台モノクローム', chinese: '黑白灯塔', english: 'Lighthouse Monochrome', from: '日本', sex: '组合', languages: '日语', genre: '摇滚', styles: '另类摇滚、独立摇滚',
    brief: '三人乐队，只用黑白照片做宣传。主唱近视，常把歌词唱错，唱错的那句往往更好。',
    albums: [
      {
        title: '終電のあとで', chinese: '末班车之后', english: 'After the Last Train', date: '2006-09-06', label: '夜行舎/Yakosha', tracks: 10, songs: '終電のあとで/After the Last Train',
        about: '错过末班车的人一路走回家，十首歌正好走完全程。天亮时响起的，是便利店的开门声。',
      },
      {
        title: '窓を開けたら負け', chinese: '谁先开窗谁就输', english: 'First to Open the Window Loses', date: '2010-07-07', label: '夜行舎/Yakosha',
        about: '三个人在没有空调的房间里排练了一个夏天。谁也没有开窗，所以每首歌都热得发烫。',
      },
      {
        title: '白線の内側', chinese: '白线以内', english: 'Behind the White Line', date: '2017-04-12', label: '夜行舎/Yakosha', versions: 3,
        about: '写给每天在同一个位置等车的人。吉他比从前干净，鼓声像准点进站的列车。',
      },
      {
        title: '雪の日の校庭', chinese: '雪天的操场', english: 'Schoolyard, Snowing', date: thisWeek(4), label: '夜行舎/Yakosha', versions: 2,
        about: '时隔九年的新专辑，写给已经停办的母校。合唱部分由最后一届学生完成。',
      },
    ],
  },
  {
    name: '서유담', chinese: '徐唯潭', english: 'Seo Yudam', from: '韩国', sex: '女', languages: '韩语、英语', genre: 'R&B、流行', styles: '当代R&B、慢板',
    brief: '词曲作者，曾在便利店值夜班。写歌时会先写好灯光。',
    albums: [
      {
        title: '새벽 네 시의 편의점', chinese: '凌晨四点的便利店', english: 'Convenience Store, 4 A.M.', date: '2022-11-03', label: '반달 레코드/Halfmoon Records', versions: 4, songs: '새벽 네 시의 편의점/Convenience Store, 4 A.M.、파란 우산/Blue Umbrella',
        about: '冰柜的嗡鸣、自动门的提示音，和一个不急着回家的声音。主打歌写的是一把被忘在伞架上的蓝伞。',
      },
      {
        title: '여름의 끝에서', chinese: '在夏天的尽头', english: 'Where Summer Ends', date: '2024-08-30', label: '반달 레코드/Halfmoon Records', category: 'EP与单曲', tracks: 5, songs: '여름의 끝에서/Where Summer Ends',
        about: '五首歌，从蝉鸣到第一件外套。编曲一首比一首薄，最后只剩呼吸。',
      },
    ],
  },
  {
    name: '종이배', chinese: '纸船', english: 'Paper Boat', from: '韩国', sex: '组合', languages: '韩语', genre: '民谣、摇滚', styles: '独立民谣',
    brief: '大学门口唱出来的双人组合，至今仍在每年三月回到同一条台阶上演出。',
    albums: [
      {
        title: '막차 풍경', chinese: '末班地铁风景', english: 'Last Train Scenery', date: '2015-03-13', label: '반달 레코드/Halfmoon Records',
        about: '两把木吉他对着唱，中间隔着一整节车厢。歌词本里附了一张手绘的路线图。',
      },
      {
        title: '계단 노래', chinese: '台阶之歌', english: 'Songs on the Steps', date: '2018-03-09', label: '반달 레코드/Halfmoon Records', category: '现场录音', versions: 2,
        about: '第五次回到那条台阶上的录音。听众越来越多，两个人只好越坐越高。',
      },
      {
        title: '젖은 편지', chinese: '湿掉的信', english: 'Wet Letters', date: '2021-10-15', label: '반달 레코드/Halfmoon Records',
        about: '一场大雨淋湿了歌词本，字迹晕开以后，他们照着看得清的部分唱。',
      },
    ],
  },
  {
    name: 'Églantine Vauquelin', chinese: '埃格朗蒂娜·沃克兰', from: '法国', sex: '女', languages: '法语', genre: '流行', styles: '香颂',
    brief: '伞匠的孙女，六十年代的香颂歌手。舞台上只有一把椅子，她从来不坐。',
    albums: [
      {
        title: 'Les Parapluies en papier', chinese: '纸伞', english: 'Paper Umbrellas', date: '1966-10', label: 'Disques du Canal', versions: 5,
        about: '手风琴、低音提琴和一点雨声。她把每个句尾都放得很轻，像怕打湿什么。',
      },
      {
        title: 'La Dernière Cabine', chinese: '最后一间更衣室', english: 'The Last Beach Hut', date: '1970-06', label: 'Disques du Canal',
        about: '海滨季节结束后的一张唱片，弦乐编得空空荡荡，正好放得下一个人的散步。',
      },
    ],
  },
  {
    name: 'Octave Sauvageon', chinese: '奥克塔夫·索瓦容', from: '法国', sex: '男', languages: '法语、纯音乐', genre: '电子、原声与配乐', styles: '迪斯科、电影配乐',
    brief: '钟表匠出身的合成器乐手，为十几部无人上映的电影写过配乐。',
    albums: [
      {
        title: 'Minuit moins dix', chinese: '差十分午夜', english: 'Ten to Midnight', date: '1979', label: 'Disques du Canal', category: '原声带', versions: 4,
        about: '一部失踪电影的原声。影片至今没有找到，音乐倒是一直在舞池里放映。',
      },
    ],
  },
  {
    name: 'Sólveig Hraundal', chinese: '索尔维格·赫伦达尔', from: '冰岛', sex: '女', languages: '其他语言', genre: '电子、古典', styles: '氛围、现代古典',
    brief: '教堂管风琴师。夏天录光，冬天录声音。',
    albums: [
      {
        title: 'Ljós undir ísnum', chinese: '冰下之光', english: 'Light under the Ice', date: '2013-01-25', label: 'Norðurljós', versions: 3,
        about: '管风琴的低音从冰面下传来，人声只在最亮的时候出现。建议关灯，不建议开车。',
      },
      {
        title: 'Lengsti dagurinn', chinese: '最长的一天', english: 'The Longest Day', date: inDays(70), label: 'Norðurljós', versions: 1, lacks: ['ratings'], tracks: 1, minutes: 71, songs: 'Lengsti dagurinn',
        about: '一首二十四段的长曲，每段对应白昼里的一个小时。',
      },
    ],
  },
  {
    name: 'Joaquina do Farol', chinese: '灯塔的若阿金娜', from: '葡萄牙', sex: '女', languages: '葡萄牙语', genre: '世界音乐', styles: '法多',
    brief: '灯塔看守人的女儿。唱歌时总是面朝大海，观众看到的是背影。',
    albums: [
      {
        title: 'Cais Vazio', chinese: '空码头', english: 'Empty Quay', date: '1976-03', label: 'Maré Alta',
        about: '一把葡萄牙吉他，一把古典吉他，一个不肯走的人。录音时停了电，最后两首是点着蜡烛录的。',
      },
    ],
  },
  {
    name: 'Rosalba & the Night Porters', chinese: '罗萨尔芭与夜班门房', from: '意大利', sex: '组合', languages: '意大利语、纯音乐', genre: '爵士、原声与配乐', styles: '波萨诺瓦、电影配乐',
    brief: '旅馆大堂里成立的乐队，只在客人都睡下以后排练。',
    albums: [
      {
        title: 'Camera con vista sul nulla', chinese: '看不见风景的房间', english: 'Room without a View', date: '1967-05', label: 'Chiave d’Ottone', versions: 4,
        about: '一张关于旅馆的概念专辑，每首歌是一个房间。电梯坏了的那几首节奏最快，因为大家都在跑楼梯。',
      },
      {
        title: 'Ascensore', chinese: '电梯', english: 'Elevator', date: '1969', label: 'Chiave d’Ottone',
        about: '电梯修好了，乐队反而慢了下来。口哨由前台的值班经理完成，他坚持不署名。',
      },
    ],
  },
]

/** A record whose maker nobody knows. */
export const albumsWithoutArtist: SampleAlbum[] = [
  {
    title: '河边市集的声音', date: '1957', label: '民间音响资料/Folk Sound Archive', genre: '民族与戏曲', styles: '说书', languages: '其他中国方言', versions: 1, lacks: ['credits'],
    about: '一盘没有署名的钢丝录音，叫卖、船桨、走调的二胡。整理者只补上了日期。',
  },
]
