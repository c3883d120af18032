import { expect, test, vi } from 'vitest'
import { createPen } from '@/components/posterPen'
import { toast } from '@/kit/toasts'
import { pathTo } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { setStorage } from '@/kit/storage'
import { share_record } from '@/types/endpoints'
import { ShareChannel } from '@/types/payment'
import { connect, openAppWith, signInUser } from '../../tests/support/app'
import { sharePosterDesign, type PosterSubject } from './sharePoster'

/**
 * Texts in the poster's price line with their x positions. The fake canvas measures each character as half the font
 * size.
 */
function priceLine(shared: PosterSubject): string {
  const texts: string[] = []
  const drawing: Record<string, unknown> = {
    measureText: (text: string) => ({ width: (text.length * parseFloat(String(drawing.font))) / 2 }),
    fillText: (text: string, x: number, y: number) => void (y === 470 && texts.push(`${text} at ${x}`)),
  }
  const canvas = new Proxy(drawing, { get: (all, name: string) => all[name] ?? (() => {}) })
  const pictures = {
    background: undefined,
    liveBadge: undefined,
    subjectPicture: undefined,
    code: undefined,
    avatar: undefined,
  }
  sharePosterDesign(shared, {}, '').paint(createPen(canvas as unknown as CanvasRenderingContext2D), pictures)
  return texts.join(', ')
}

test.each<[string, PosterSubject, string]>([
  ['a short price', { salePrice: 99, marketPrice: 128 }, '￥ at 30, 99 at 50, ￥128 at 80'],
  ['a price with decimals', { salePrice: 9.9, marketPrice: 12 }, '￥ at 30, 9.9 at 50, ￥12 at 100'],
  ['a long price', { salePrice: '1280.00', marketPrice: 1500 }, '￥ at 30, 1280.00 at 50, ￥1500 at 123'],
  ['no market price unless it is higher', { salePrice: 99, marketPrice: 99 }, '￥ at 30, 99 at 50'],
  [
    "the regular price instead of the user's negotiated price",
    { salePrice: 376, marketPrice: 409, minSalePrice: 409, negotiateState: 1 },
    '￥ at 30, 409 at 50',
  ],
  ['points', { mode: 2, integral: 50, salePrice: 9.9 }, '50 at 30, 积分 at 58, +￥ at 85, 9.9 at 110'],
  ['many points', { mode: 2, integral: 5000, salePrice: 9 }, '5000 at 30, 积分 at 80, +￥ at 97, 9 at 114'],
])('the poster shows %s', (_, shared, texts) => {
  expect(priceLine(shared)).toBe(texts)
})

const STORE = '&merchantId=3'
test.each([
  ['product/detail/detail', { id: 51 }, '.cost', '', 0],
  ['integralshop/detail/detail', { id: 81 }, '.cost', STORE, 1],
  ['activity/seckillDetails/seckillDetails', { id: 6, acid: 201 }, '.lead', STORE, 1],
  ['pages/liveMiddle/liveMiddle', { id: 7 }, '.cover', '', 0],
])(
  "the share sheet of %s sends a card to a chat, and stays open when the poster can't be created",
  async (...sample) => {
    const [route, query, place, store, records] = sample
    const connection = connect()
    signInUser(undefined, { id: 7 })
    setStorage('MERCHANT', { id: 3, title: '门店', type: 1, isBusiness: true })
    const page = await openAppWith(connection, route, query)
    const share = vi.spyOn(phone, 'share').mockResolvedValue()
    await page.press(/^分享/, place)
    await page.press('微信好友')
    const [card, channel] = share.mock.lastCall!
    expect(channel).toBe(ShareChannel.chat)
    expect(card(channel!).program.path).toBe(`${pathTo(route, query)}&isShare=true&userId=7${store}`)
    await connection.settled()
    expect(connection.requestsTo(share_record)).toHaveLength(records)

    await page.press('生成海报')
    expect(toast.value?.message).toBe('海报生成失败，请稍后重试')
    await page.press('取消')
    expect(page.app.find('.sheet').isVisible()).toBe(false)
  },
)
