import type { Song } from '../../../src/types/catalogue'
import { Dice } from '../../dice'
import { PHOTO_KINDS } from '../../pictures/draw.mjs'
import { dateInDays } from '../../time'
import type { CommunityUsers } from './cast'
import type { SamplePost } from './sample'

/** Short posts about single records. 《album》 is replaced by the record's title, 《song》 by one of its songs. */
const notes = `
《album》，从早饭放到午饭。
出门前放了《song》，到公司还在哼。
外面在修路，正好放《album》，谁也不输给谁。
《album》配一碗汤面，面坨了，没关系。
晾衣服的时候放《song》，夹子都夹在了拍子上。
今天什么也没做成，除了把《album》听完。
《song》的前奏像有人在楼下叫我名字。
第一次在下午听《album》，原来它是一张晚上的唱片。
收到快递，拆开，放上，《album》，然后天就黑了。
小侄子问《song》里是谁在哭，我说是大提琴。
《album》第二面，阳光刚好移到唱机上。
停电前的最后一首是《song》，后半段是我自己唱完的。
把《album》借给同事，还回来的时候多了一张感谢卡。
跑步听《song》，越跑越慢，最后坐下了。
《album》听第二十遍，终于听懂了封面。
和爸爸一起听《album》，全程没说话，很好。
窗帘没拉，《song》放了两遍，对面楼的人也在点头。
感冒了，《album》听起来像隔着棉花，也不错。
《album》的第一首和水烧开的声音完全重合。
写作业放《song》，写作业停，《song》没停。
今天的《album》献给没有迟到的公交车。
洗碗，《album》。擦桌子，《album》。坐下，还是《album》。
《song》最后三十秒，楼上的小孩不跑了。
重新买了一张《album》，原来那张送给了搬走的朋友。
周一需要一张《album》，周二也是。
听《song》的时候下起了雨，唱片里也是。
在阳台放《album》，多肉长高了一点点。
《album》的母带像被谁用温水洗过。
以前觉得《song》太长，现在觉得电梯太短。
把《album》放给刚认识的人听，他说他也有一张。
买菜回来，《song》放到一半，番茄滚到了唱机旁边。
《album》适合修东西，修完了还想再坏一次。
今天《album》的第一面跳针两次，第三次它原谅了我。
加班到十一点，《song》在耳机里等我下班。
《album》让整个房间往后退了一步。
整理旧信，配《album》，进度为零。
《song》的和声，是那种你会想加入但不敢出声的和声。
剪头发回来放《album》，觉得低音清爽了很多。
《album》听到一半睡着了，醒来它在原地等我，转着圈。
把手机关了，《album》一共三十多分钟，世界没有出事。
《song》的歌词我一直听错，今天看了歌词本，还是错的好听。
搬了一把椅子到喇叭中间，《album》突然有了座位表。
今天轮到《album》。它排了两个星期的队。
《album》在冬天比夏天厚一点，我怀疑是唱片缩了。
喝第一口咖啡时放下唱针，《song》，准时。
《album》不适合边走边听，会走过站。
《song》里那声吸气，我每次都跟着吸。
女儿给《album》画了一个新封面，比原来的多一只狗。
《album》，第一面给我，第二面给邻居。
练琴练不下去，放了《song》，更练不下去了。
清单上写着“听《album》”，终于可以划掉了，又写了一遍。
《album》唱完了，唱针在空槽里走，我也没起来。
《song》，单曲循环到它不再是一首歌，而是一种天气。
给《album》换了新内袋，它看起来精神多了。
在书店听见《song》，站着听完，买了一本不需要的书。
《album》的静默部分，我家冰箱负责填空。
今天的晚霞和《album》的封面是同一个颜色，差一点点红。
《album》放完，隔壁传来同一张唱片的第一首。
《song》比我记得的短，可能是我比以前有耐心了。
朋友从远方寄来《album》，封套里夹了一片叶子。
陪《album》坐了一会儿，它没有问我怎么了。
《song》适合在厨房跳两步，第三步会撞到冰箱。
午睡，《album》，没有梦。
《album》，送给今天所有没说出口的话。
听《song》的时候接到一个推销电话，对方也安静地听了一会儿。
《album》今天比昨天慢，我检查了转速，是昨天快。
雪还没下，先放《album》等着。
在旧耳机里听《album》，只有左边，右边靠想象。
《song》放出来，隔壁工位的人摘下耳机说：“原来是你。”
《album》第一次完整听完，中间换了两次坐姿、一次看法。
收拾行李，最后放进去的是《album》，虽然那边没有唱机。
《song》一响，我就知道今天可以早点睡。
《song》放完以后，厨房的钟显得特别响。
借了邻居的梯子，从最高一格拿下《album》，值得。
《album》配今天的阴天，像一套衣服。
修自行车的时候放《album》，链条自己就顺了。
《song》开头那两秒空白，我每次都以为没插电。
今天的《album》是奶奶选的，她说封面看着面善。
在火车上听《album》，窗外的电线杆都在打拍子。
《album》放了一遍，衣服叠了三件。
给《song》写了半页笔记，第二天看不懂自己的字。
《album》里有一处踩地板的声音，是我最喜欢的乐器。
出差回来第一件事：《album》。第二件事：洗澡。
《song》，音量七，窗户开一半，完美。
新喇叭的第一张是《album》，旧喇叭的最后一张也是它。
《album》听得太投入，把盐当成了糖。
同事问我在笑什么，我说《song》的鼓手抢了半拍。
把《album》从“以后再听”挪到了“怎么现在才听”。
《song》适合等人，等到了也先别关。
《album》第一面下雪，第二面化雪。
孩子睡了，《album》，音量一。
《song》的尾音拖得比我的周末还长。
终于给《album》配了外袋，像给它买了件雨衣。
《album》陪我填完了三张表格，没有一张填错。
在二楼听见三楼放《song》，我把自己的关了。
雨停在《album》第二面第三首，一秒不差。
《album》的贝斯手，请接受一个陌生人的敬意。
换了新针，《song》像刚洗过脸。
和好朋友吵完架，各自在家放《album》，算是和好。
《album》里所有的停顿都比我开会时的停顿舒服。
《song》副歌一来，自行车自动上坡。
搬走沙发以后，《album》多了一点回声，我喜欢。
把《album》录到磁带上，再从磁带听回来，旅行了一圈。
《song》让我想起一个从没去过的地方。
《album》是借来的，今天最后一天，所以听了三遍。
写信，《album》，写到第二页才发现忘了称呼。
《song》的口哨部分，全家都会，包括鹦鹉。
今天只有十五分钟，给了《album》的前四首。
《album》听起来像有人一直在隔壁房间整理抽屉。
等水管工，《album》。水管工来了，也坐下听了半面。
《song》的节拍和我的洗衣机完全一致，脱水除外。
《album》，一个人听太大，两个人听刚好。
今天把《album》排在晚饭前，晚饭因此推迟了。
《song》第一次在车里听，绕了远路。
在阁楼找到第二张一模一样的《album》，原来我这么喜欢它。
《album》像一间只点了台灯的屋子。
考完试了，《album》，从头到尾，不许快进。
《song》里的钢琴有一个键不太准，缺了它反而不对。
把《album》放给植物听，实验组长势良好。
今天的风是《song》，昨天的也是。
《album》放到一半，来客人了，客人说别停。
《song》，一首歌的时间刚好剥完一个柚子。
《album》的最后一首，我总是舍不得，留着明天听。
清晨六点的《album》和晚上六点的是两张唱片。
《album》被我放错了转速，意外地好听，已改正，有点后悔。
发烧退了，第一张想听的是《album》。
《song》的歌词抄在冰箱上，鸡蛋旁边。
《album》让我原谅了这个星期三。
唱片店老板说《album》“慢热”，我烧了三壶水它才热。
《song》一共四段，我住在第三段。
刚学会换唱头，《album》是第一位乘客。
《album》在我这里放了五年才第一次拆封，对不起。
毕业照后面放的就是《song》，现在才知道名字。
《album》每次放完都想鼓掌，今天真的鼓了。
灯泡坏了，黑着听完《album》，决定晚两天再换。
《song》里有人翻了一页谱子，沙的一声，全曲最佳。
《album》，适合和不太熟的人一起听，听完就熟了。
今天不想说话，请听《album》。
《song》把我从沙发上拉起来，又把我放回去。
《album》第一面放完忘了翻，空转了一顿午饭。
花十块钱买的《album》，花一百块寄给了最想给的人。
《song》像刚晒好的被子。
周五晚上的《album》不用看时间。
听《album》的时候把手表摘了，现在找不到手表。
《song》的前奏太长？明明是你太急。
给《album》拍了张照，没有滤镜，它不需要。
《album》响起来，隔壁装修的电钻停了，可能是巧合。
把《song》放给理发师听，他剪得慢了一点。
《album》是今年听得最多的一张，虽然今年才开始数。
下班路上买了花，给《album》。
《song》有一种“明天再说”的从容。
《album》，没有别的要说了。`
  .trim()
  .split('\n')

const replies =
  '收到，今晚就放。、这张我也有！、借我听听。、封面第一次看懂。、第二面更好。、隔壁那位是我。、已加入想要。、同一天放了同一张，握手。、我也一直听错那句。、羡慕你有整块的下午。、你这么一说，我又把它翻出来了。、低音好松。、求这张的版本号。、写得像歌词。、已经在路上了，后天到。、听完来还愿。'.split(
    '、',
  )

/** Creates a post from each line, with varying records and authors. Recent days have more posts. */
export function dailyNotes({ samples: { accounts, catalogue }, people }: CommunityUsers): SamplePost[] {
  const dice = new Dice('notes')
  const released = [...catalogue.records.values()].filter(
    ({ pid, fieldMap }) => pid === 0 && fieldMap.Issue_date! < dateInDays(0),
  )
  const albums = dice.pickMany(released, released.length)
  const writers = people.writerIds.map((id) => accounts.byId(id)!.nickName)
  return notes.map((note, index) => {
    const { title, fieldMap } = albums[index % albums.length]!
    const song = dice.pick(JSON.parse(fieldMap.song_List!) as Song[]).value1 ?? title
    const friends = dice.pickMany(writers, dice.withProbability(45) ? dice.integer(1, 3) : 0)
    return {
      author: writers[(index * 11) % writers.length]!,
      daysAgo: 0.3 + 86 * (index / notes.length) ** 1.6 + dice.next() / 2,
      category: '聆听笔记',
      topic: dice.withProbability(40) ? '今天放的唱片' : undefined,
      record: title,
      pictures: dice.pickMany([...PHOTO_KINDS, 'sleeve', 'disc'], dice.integer(0, 3)).join(' '),
      popularity: dice.integer(1, 34),
      text: note.replaceAll('《album》', `《${title}》`).replaceAll('《song》', `《${song}》`),
      comments: friends.map((friend) => `${friend}：${dice.pick(replies)}`).join('\n'),
    }
  })
}
