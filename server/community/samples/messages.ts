/** A message under a shop product. `under` is the product's id. */
interface SampleMessage {
  under: number
  by: string
  /** Age in days. */
  ago: number
  text: string
  /** Kinds of generated photos, separated by spaces. */
  photos?: string
}

export const messages: SampleMessage[] = [
  {
    under: 1,
    by: '黑胶老唐',
    ago: 9,
    text: '海盐蓝的盘面对着光看真的有一层雾，图片拍不出来。',
    photos: 'turntable shelf',
  },
  { under: 1, by: '针尖上的猫', ago: 6, text: '请问封套是哑光的还是亮面的？' },
  { under: 1, by: '南窗唱片', ago: 5.8, text: '哑光特种纸，带一点压纹。' },
  { under: 1, by: '老式收音机', ago: 4, text: '第二面的弦乐比数字版松弛得多。' },
  { under: 1, by: '胶木先生', ago: 1.2, text: '昨天刚收到，四个角都护得很好。' },
  { under: 1, by: '针尖上的猫', ago: 0.3, text: '已经下单了，等一个周末。' },
  { under: 2, by: '胶木先生', ago: 2, text: '预售会提前发货吗？' },
  { under: 51, by: '老式收音机', ago: 3, text: '平时穿 L，选 L 刚好，料子偏厚。', photos: 'shelf' },
  { under: 51, by: '黑胶老唐', ago: 0.6, text: '墨绿 M 码还会补货吗？' },
]
