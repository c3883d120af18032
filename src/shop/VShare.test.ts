import { expect, test } from 'vitest'
import { penOn } from '@/components/posterPen'
import { notice } from '@/kit/notices'
import { showWidget } from '../../tests/support/widget'
import { sharePoster, type Shared } from './sharePoster'
import VShare from './VShare.vue'

/** The texts on the line of the price with their places; each character is as wide as its letters are high. */
function priceLine(shared: Shared) {
  const texts: [string, number][] = []
  let size = 0
  const canvas = new Proxy({} as CanvasRenderingContext2D, {
    get: (_, name) => {
      if (name === 'measureText') return (text: string) => ({ width: (text.length * size) / 2 })
      return (text: string, x: number, y: number) => void (name === 'fillText' && y === 470 && texts.push([text, x]))
    },
    set: (_, name, value) => {
      if (name === 'font') size = parseFloat(String(value))
      return true
    },
  })
  sharePoster(shared, {}, '').paint(penOn(canvas), {} as never)
  return texts
}

test.each<[string, Shared, [string, number][]]>([
  [
    'a short price',
    { salePrice: 99, marketPrice: 128 },
    [
      ['￥', 30],
      ['99', 50],
      ['￥128', 80],
    ],
  ],
  [
    'a longer one',
    { salePrice: 9.9, marketPrice: 12 },
    [
      ['￥', 30],
      ['9.9', 50],
      ['￥12', 100],
    ],
  ],
  [
    'one that takes the place of the next',
    { salePrice: '1280.00', marketPrice: 1500 },
    [
      ['￥', 30],
      ['1280.00', 50],
      ['￥1500', 123],
    ],
  ],
  [
    'no market price that is no higher',
    { salePrice: 99, marketPrice: 99 },
    [
      ['￥', 30],
      ['99', 50],
    ],
  ],
  [
    'points',
    { mode: 2, integral: 50, salePrice: 9.9 },
    [
      ['50', 30],
      ['积分', 58],
      ['+￥', 85],
      ['9.9', 110],
    ],
  ],
  [
    'many points',
    { mode: 2, integral: 5000, salePrice: 0 },
    [
      ['5000', 30],
      ['积分', 80],
    ],
  ],
])('the poster shows %s', (_, shared, texts) => {
  expect(priceLine(shared)).toEqual(texts)
})

test('a poster that cannot be drawn leaves the sheet and says so', async () => {
  const sheet = await showWidget(VShare, { product: {}, hideToast: false, codeUrl: '/none.svg' })
  await sheet.press('生成海报')
  expect(notice.value?.message).toBe('海报生成失败，请稍后重试')
  expect(sheet.events()).toEqual([])
  await sheet.press('取消')
  expect(sheet.values('onFather')).toEqual([true])
})
