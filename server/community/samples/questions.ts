import type { SamplePost } from './sample'

export const questions: SamplePost[] = [
  {
    author: '唱片小满',
    daysAgo: 0.3,
    category: '版本考据',
    record: '青い踏切',
    version: 1,
    productCount: 1,
    popularity: 26,
    text: '1983 年首版的腰封背面有两种印刷，颜色深的一种是不是后来补印的？',
    comments: `
胶木先生：深色的是第二批，纸也厚一点。对着光看，第一批能看到横纹。
-唱片小满：看到横纹了！谢谢！
封套收集者：还有一个办法：第一批的价格后面没有空格。
三十三又三分之一：两种我都见过，音乐是一样的。`,
  },
  {
    author: '橘子不甜',
    daysAgo: 0.7,
    category: '器材保养',
    popularity: 17,
    pictures: 'stylus',
    text: '唱针用了大概八百小时，高音有点沙，是该换了还是先洗？',
    comments: `
周末清洗唱片：先洗。凝胶垫点三下，比什么刷子都好。
隔壁老周的音响：洗完还沙就换。八百小时不算亏。
-橘子不甜：洗完好了！省下一张唱片的钱。
--隔壁老周的音响：这笔钱活不过今晚。`,
  },
  {
    author: '陈皮话梅',
    daysAgo: 1.4,
    category: '器材保养',
    popularity: 12,
    text: '唱片一边高一边低，转起来像坐船，还能救吗？',
    comments: `
南方有台唱机：两块厚玻璃夹住，放在太阳晒不到的窗边，一个月翻一次。别用书压，书也会弯。
倒带：不能救的话可以种多肉。`,
  },
  {
    author: '塔塔',
    daysAgo: 2.2,
    category: '闲聊',
    popularity: 31,
    topic: '给新手的第一台唱机',
    text: '预算一千二，房间八平米，只想听民谣，先买唱机还是先买喇叭？',
    poll: { title: '先买哪个', options: '唱机 44、喇叭 39、唱片 17', daysOpen: 3 },
    comments: `
隔壁老周的音响：先买唱机，接家里旧电脑音箱也能响。喇叭以后慢慢换。
阿布和他的耳机：先买耳机！
-塔塔：投票里没有耳机……
黑胶老唐：来店里试听，带上你最熟的那首歌。`,
  },
  {
    author: '绿灯行',
    daysAgo: 3.6,
    category: '版本考据',
    record: '港边的灯',
    popularity: 8,
    text: '《港边的灯》封套背面的蓝色小章，除了歌厅自留，还有别的来历吗？',
  },
  {
    author: '木木木木木',
    daysAgo: 4.9,
    category: '淘碟见闻',
    popularity: 14,
    pictures: 'disc',
    text: '二手店说是“NM”，到家发现第二面有一道从外圈划到标芯的痕，但听不出来。应该退吗？',
    comments: `
阿森的地下室：听不出来也不该标 NM，最多 VG+。可以要求退差价。
-木木木木木：店主退了三十，还送了一个内袋，皆大欢喜。
底噪爱好者：听不出来？卖给我。`,
  },
  {
    author: '山前有雨',
    daysAgo: 6.8,
    category: '器材保养',
    popularity: 19,
    text: '山里湿度常年八十，唱片放铁皮柜还是木柜？',
    comments: `
南方有台唱机：木柜，背板打孔，底下垫高。铁皮柜会在里面下雨。`,
  },
  {
    author: 'Mika_33rpm',
    daysAgo: 8.7,
    category: '版本考据',
    record: 'No Parking',
    version: 2,
    popularity: 23,
    text: '《No Parking》到底是黄色首版还是黑色首版？资料库里两个日期是同一天。',
    comments: `
胶木先生：黄色。黑色是补压，因为黄色颗粒用完了，工厂又不想停机。
-Mika_33rpm：不停机，果然是《No Parking》。`,
  },
  {
    author: '沙发土豆',
    daysAgo: 11.1,
    category: '闲聊',
    popularity: 34,
    text: '有没有听一整面都不用起来的唱片推荐？我指的是身体。',
    comments: `
安静一点：《草的方向》，一面两首，二十六分钟。
失眠电台：《Minuit moins dix》，不过你会站起来跳舞。
-沙发土豆：那不行。`,
  },
  {
    author: '一格电',
    daysAgo: 13.9,
    category: '闲聊',
    popularity: 42,
    topic: '修好的唱机',
    text: '大家的唱机今年几岁了？报个数。',
    comments: `
老式收音机：四十一，比我小两岁。
-一格电：请各位排队报数！
-四十五转：三十八。
-静电手套：六。
-沙发土豆：二十二，和我室友同年。
-海盐焦糖：九。
-隔壁老周的音响：五十五、四十七、三十、十二、三。
--一格电：老周你家开养老院吗？
-绿灯行：十四。
-Papa Wax：63 and still dancing.
-南方有台唱机：二十七，关节有点响。
-长颈鹿听贝斯：五。
-桂花乌龙：外婆的，四十九。
-走音也没关系：不知道，买的时候它就说自己十八。
-松饼与萨克斯：十一。
-塔塔：零！昨天到的！
-黑胶老唐：店里最老的六十六，退休返聘。
-橘子不甜：三。
-北纬三十度：三十三，还差三分之一。
-三十三又三分之一：……这句话应该我来说。
-半张专辑：八。
-nora.k：twenty.
-凌晨三点半：十六，和我一样晚上精神。
-山前有雨：三十五。
-针尖上的猫：七，猫也七。
-唱片散步者：十，和它一起散步十年了。
-周末清洗唱片：二十四，但是很干净。`,
  },
  {
    author: '梦里有条河',
    daysAgo: 16.6,
    category: '演出现场',
    artist: '三号码头合唱团',
    popularity: 7,
    text: '三号码头合唱团的公开排练需要预约吗？会不会唱都可以去？',
  },
  {
    author: '内页歌词',
    daysAgo: 21.3,
    category: '封面设计',
    record: '계단 노래',
    popularity: 16,
    text: '歌词本用铅笔写的批注，要不要擦掉？看起来像前任主人在学韩语。',
    comments: `
晚风停在楼下：千万别擦，接着写。
-内页歌词：好，我从第二段开始。`,
  },
  {
    author: '不插电',
    daysAgo: 25.6,
    category: '器材保养',
    popularity: 11,
    text: '45 转的碟用 33 转放，会伤唱片吗？我觉得慢一点更好听……',
    comments: `
四十五转：不伤唱片，伤我。
-不插电：对不起！`,
  },
  {
    author: '静电手套',
    daysAgo: 29.7,
    category: '器材保养',
    popularity: 5,
    pictures: 'mat',
    text: '软木垫、毛毡垫、橡胶垫，哪一种静电最小？毛毡的每次都跟着唱片一起起来。',
  },
  {
    author: '没有低音炮',
    daysAgo: 37.2,
    category: '器材保养',
    popularity: 20,
    text: '<b>急！</b>唱机放在木地板上，一走路就跳针，除了学会飘，还有别的办法吗？',
    comments: `
隔壁老周的音响：钉在承重墙上的搁板，一劳永逸。租房就用石板加四个网球。
Otis与猫：网球会被收走，亲测。`,
  },
  {
    author: '云端散步',
    daysAgo: 44.4,
    category: '聆听笔记',
    record: 'Slow Elevator',
    popularity: 9,
    text: 'R&amp;B 分区里为什么找不到《Slow Elevator》？音量 &lt; 5 的时候它更像氛围音乐，是我的错觉吗？',
  },
  {
    author: '大白兔奶糖',
    daysAgo: 55.9,
    category: '闲聊',
    popularity: 27,
    topic: '带侧标的日子',
    text: '侧标你们是留在封套上，还是单独收起来？留着怕褪色，收起来怕忘了是谁的。',
    poll: { title: '侧标怎么放', options: '留在封套上 58、单独收起来 33、当书签 9', daysOpen: -30 },
  },
  {
    author: '唱片散步者',
    daysAgo: 62,
    category: '版本考据',
    record: '台风假',
    popularity: 13,
    text: '《台风假》这么多版本，只想留一张的话留哪张？',
    comments: `
needle_drop_lin：十五周年版，多四秒雨。
-唱片散步者：就它了。
阿森的地下室：首版。别问价格。`,
  },
  {
    author: '桂花乌龙',
    daysAgo: 101,
    category: '闲聊',
    popularity: 10,
    question: { id: 31, title: '<p>黑胶唱片每分钟转多少圈，能把二十多分钟的音乐放进一面？</p>' },
    text: '这道题我选了 45 转，为什么不对？',
    comments: `
四十五转：我也希望你是对的。`,
  },
]
