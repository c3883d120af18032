/** A message about a product of the shop. */
interface SampleMessage {
  productId: number
  author: string
  daysAgo: number
  text: string
  /** Kinds of generated photos, separated by spaces. */
  photos?: string
}

export const sampleMessages: SampleMessage[] = [
  {
    productId: 1,
    author: '黑胶老唐',
    daysAgo: 9,
    text: '海盐蓝的盘面对着光看真的有一层雾，图片拍不出来。',
    photos: 'turntable shelf',
  },
  { productId: 1, author: '针尖上的猫', daysAgo: 6, text: '请问封套是哑光的还是亮面的？' },
  { productId: 1, author: '南窗唱片', daysAgo: 5.8, text: '哑光特种纸，带一点压纹。' },
  { productId: 1, author: '老式收音机', daysAgo: 4, text: '第二面的弦乐比数字版松弛得多。' },
  { productId: 1, author: '胶木先生', daysAgo: 1.2, text: '昨天刚收到，四个角都护得很好。' },
  { productId: 1, author: '针尖上的猫', daysAgo: 0.3, text: '已经下单了，等一个周末。' },
  { productId: 2, author: '胶木先生', daysAgo: 2, text: '预售会提前发货吗？' },
  { productId: 51, author: '老式收音机', daysAgo: 3, text: '平时穿 L，选 L 刚好，料子偏厚。', photos: 'shelf' },
  { productId: 51, author: '黑胶老唐', daysAgo: 0.6, text: '墨绿 M 码还会补货吗？' },
]
