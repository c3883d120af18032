import type { Banner } from '../../src/types/catalogue'

interface SampleBanner extends Omit<Banner, 'pic'> {
  /** Drawn into the picture. The part after "|" is a second, smaller line. */
  text: string
  /** Number of the picture's design. */
  design: number
}

/**
 * Banners by group id. `type` is the kind of page that a banner opens, such as 2 for a product, and `content` the id
 * for that page. The table in `openBanner` lists the types; banners of type 0 open nothing.
 */
export const banners: Record<string, SampleBanner[]> = {
  // Home tab
  '0002': [
    { text: '雨天听的三十张', design: 12, type: 19, content: '1' },
    { text: '海盐蓝彩胶|潮汐邮局 限量到店', design: 0, type: 2, content: '1' },
    { text: '城市流行专场|从黄昏听到末班车', design: 3, type: 9, content: '1' },
    { text: '周五唱片夜|八点开播，现场拆新碟', design: 7, type: 6 },
    { text: '开箱直播|一箱没有标签的二手唱片', design: 9, type: 10, content: '7' },
  ],
  // Mall
  '001': [
    { text: '海盐蓝彩胶|潮汐邮局 限量到店', design: 0, type: 2, content: '1' },
    { text: '唱片养护专场|刷子、内袋、清洁液', design: 5, type: 9, content: '6' },
    { text: '领券中心|先领券，再下单', design: 10, type: 5 },
  ],
  // Articles about the platform's rules
  '1196269897935630415': [
    { text: '平台规则说明|买卖之前，先读三分钟', design: 4, type: 19, content: '2' },
    { text: '寄卖开放中|让唱片去下一个人家', design: 6, type: 19, content: '3' },
    { text: '唱片库一起写', design: 11, type: 0 },
  ],
  // Product collections (`specials`)
  special1: [
    { text: '海盐与蓝|夏天的唱片', design: 0, type: 0 },
    { text: '开着窗听', design: 12, type: 0 },
  ],
  special2: [{ text: '把唱片照顾好|刷子、内袋、清洁液', design: 5, type: 0 }],
  special3: [{ text: '不只是唱片', design: 8, type: 0 }],
}
