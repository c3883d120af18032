import { expect, test } from 'vitest'
import { penOn } from '@/components/posterPen'
import { notice } from '@/kit/notices'
import { showWidget } from '../../tests/support/widget'
import { sharePoster, type Shared } from './sharePoster'
import VShare from './VShare.vue'

/** The texts in the line of the price, each with its place. All characters are half as wide as their letters are high. */
function priceLine(shared: Shared): string {
  const texts: string[] = []
  const drawing: Record<string, unknown> = {
    measureText: (text: string) => ({ width: (text.length * parseFloat(String(drawing.font))) / 2 }),
    fillText: (text: string, x: number, y: number) => void (y === 470 && texts.push(`${text} at ${x}`)),
  }
  const canvas = new Proxy(drawing, { get: (all, name: string) => all[name] ?? (() => {}) })
  const pictures = { ground: undefined, live: undefined, thing: undefined, code: undefined, face: undefined }
  sharePoster(shared, {}, '').paint(penOn(canvas as unknown as CanvasRenderingContext2D), pictures)
  return texts.join(', ')
}

test.each<[string, Shared, string]>([
  ['a short price', { salePrice: 99, marketPrice: 128 }, '￥ at 30, 99 at 50, ￥128 at 80'],
  ['a longer one', { salePrice: 9.9, marketPrice: 12 }, '￥ at 30, 9.9 at 50, ￥12 at 100'],
  ['a long one', { salePrice: '1280.00', marketPrice: 1500 }, '￥ at 30, 1280.00 at 50, ￥1500 at 123'],
  ['no market price that is no higher', { salePrice: 99, marketPrice: 99 }, '￥ at 30, 99 at 50'],
  [
    "everybody's price instead of the user's own",
    { salePrice: 376, marketPrice: 409, minSalePrice: 409, negotiateState: 1 },
    '￥ at 30, 409 at 50',
  ],
  ['points', { mode: 2, integral: 50, salePrice: 9.9 }, '50 at 30, 积分 at 58, +￥ at 85, 9.9 at 110'],
  ['many points', { mode: 2, integral: 5000, salePrice: 9 }, '5000 at 30, 积分 at 80, +￥ at 97, 9 at 114'],
])('the poster shows %s', (_, shared, texts) => {
  expect(priceLine(shared)).toBe(texts)
})

test('a poster that cannot be drawn leaves the sheet and says so', async () => {
  const sheet = await showWidget(VShare, { product: {}, hideToast: false, codeUrl: '/none.svg' })
  await sheet.press('生成海报')
  expect(notice.value?.message).toBe('海报生成失败，请稍后重试')
  expect(sheet.events()).toEqual([])
  await sheet.press('取消')
  expect(sheet.values('onFather')).toEqual([true])
})
