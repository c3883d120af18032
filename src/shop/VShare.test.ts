import { expect, test, vi } from 'vitest'
import { createPen } from '@/components/posterPen'
import { toast } from '@/kit/toasts'
import { pathTo } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { setStorage } from '@/kit/storage'
import { share_record } from '@/types/endpoints'
import { ShareChannel } from '@/types/payment'
import { OfferState, PAID_WITH_POINTS } from '@/types/shop'
import { connect, openAppWith, signInUser } from '../../tests/support/app'
import { sharePosterDesign, type PosterSubject } from './sharePoster'

const PRICE_LINE_Y = 470
/**
 * Returns the texts in the poster's price line with their x positions. Characters are half as wide as the font size.
 */
function priceLine(subject: PosterSubject): string {
  const texts: string[] = []
  const drawing: Record<string, unknown> = {
    measureText: (text: string) => ({ width: (text.length * parseFloat(String(drawing.font))) / 2 }),
    fillText: (text: string, x: number, y: number) => void (y === PRICE_LINE_Y && texts.push(`${text} at ${x}`)),
  }
  const canvas = new Proxy(drawing, { get: (methods, name: string) => methods[name] ?? (() => {}) })
  const pictures = {
    background: undefined,
    liveBadge: undefined,
    subjectPicture: undefined,
    code: undefined,
    avatar: undefined,
  }
  sharePosterDesign(subject, {}, '').paint(createPen(canvas as unknown as CanvasRenderingContext2D), pictures)
  return texts.join(', ')
}

test.each<[string, PosterSubject, string]>([
  ['a short price', { salePrice: 99, marketPrice: 128 }, '￥ at 30, 99 at 50, ￥128 at 80'],
  ['a price with decimals', { salePrice: 9.9, marketPrice: 12 }, '￥ at 30, 9.9 at 50, ￥12 at 100'],
  ['a long price', { salePrice: '1280.00', marketPrice: 1500 }, '￥ at 30, 1280.00 at 50, ￥1500 at 123'],
  ['no market price unless it is higher', { salePrice: 99, marketPrice: 99 }, '￥ at 30, 99 at 50'],
  [
    "the regular price instead of the user's negotiated price",
    { salePrice: 376, marketPrice: 409, minSalePrice: 409, negotiateState: OfferState.agreed },
    '￥ at 30, 409 at 50',
  ],
  ['points', { mode: PAID_WITH_POINTS, integral: 50, salePrice: 9.9 }, '50 at 30, 积分 at 58, +￥ at 85, 9.9 at 110'],
  [
    'many points',
    { mode: PAID_WITH_POINTS, integral: 5000, salePrice: 9 },
    '5000 at 30, 积分 at 80, +￥ at 97, 9 at 114',
  ],
])('the poster shows %s', (_, subject, texts) => {
  expect(priceLine(subject)).toBe(texts)
})

const STORE_QUERY = '&merchantId=3'
/** `buttonArea` contains the button that opens the share sheet. Only some pages report shares to the server. */
test.each([
  { route: 'product/detail/detail', query: { id: 51 }, buttonArea: '.cost', storeQuery: '', reportCount: 0 },
  {
    route: 'integralshop/detail/detail',
    query: { id: 81 },
    buttonArea: '.cost',
    storeQuery: STORE_QUERY,
    reportCount: 1,
  },
  {
    route: 'activity/seckillDetails/seckillDetails',
    query: { id: 6, acid: 201 },
    buttonArea: '.lead',
    storeQuery: STORE_QUERY,
    reportCount: 1,
  },
  { route: 'pages/liveMiddle/liveMiddle', query: { id: 7 }, buttonArea: '.cover', storeQuery: '', reportCount: 0 },
])(
  "the share sheet of $route sends a card to a chat, and stays open when the poster can't be created",
  async ({ route, query, buttonArea, storeQuery, reportCount }) => {
    const connection = connect()
    signInUser(undefined, { id: 7 })
    setStorage('MERCHANT', { id: 3, title: '门店', type: 1, isBusiness: true })
    const page = await openAppWith(connection, route, query)
    const share = vi.spyOn(phone, 'share').mockResolvedValue()
    await page.press(/^分享/, buttonArea)
    await page.press('微信好友')
    const [card, channel] = share.mock.lastCall!
    expect(channel).toBe(ShareChannel.chat)
    expect(card(channel!).program.path).toBe(`${pathTo(route, query)}&isShare=true&userId=7${storeQuery}`)
    await connection.settled()
    expect(connection.requestsTo(share_record)).toHaveLength(reportCount)

    await page.press('生成海报')
    expect(toast.value?.message).toBe('海报生成失败，请稍后重试')
    await page.press('取消')
    expect(page.app.find('.sheet').isVisible()).toBe(false)
  },
)
