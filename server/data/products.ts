import type { Product } from '../../src/types/shop'
import type { Samples } from '../world'
import { Dice } from './chance'
import { dictionaries } from './dictionaries'
import { inDays } from './time'

/** A product of the shop: a copy of a version, or merchandise of an artist. */
export interface ShopProduct extends Product {
  recordLibraryId?: number
  starId?: number
}

const merchandise = [
  { kind: 'shirt', name: '巡演纪念T恤', price: 168, category: '服饰' },
  { kind: 'tote', name: '帆布袋', price: 79, category: '服饰' },
  { kind: 'poster', name: '签名海报', price: 128, category: '印刷品' },
  { kind: 'mug', name: '马克杯', price: 88, category: '生活用品' },
]

/** Copies of some versions, at about what they have sold for; digital ones are not for sale. */
function copies({ catalogue, sales }: Samples): ShopProduct[] {
  const { record_score, loose_score } = dictionaries
  return [...catalogue.records.values()].flatMap(({ id, pid, title, pic, fieldMap }) => {
    const isDigital = fieldMap.album_properties?.includes('数字专辑')
    const dice = new Dice(`shop ${id}`)
    if (pid === 0 || isDigital || fieldMap.Issue_date! > inDays(0) || dice.happens(40)) return []
    const fair = sales.price(id).middleMoney ?? 180
    return Array.from({ length: dice.whole(1, 5) }, (_, index) => {
      const wear = dice.whole(0, 3)
      return {
        id: id * 10 + index,
        recordLibraryId: id,
        title,
        pic: dice.happens(10) ? '' : dice.happens(50) ? pic : `/pictures/goods/record-${pid}.svg`,
        salePrice: (fair * (1.2 - wear * 0.12)).toFixed(2),
        sellStock: dice.whole(0, 40),
        productToLibrary: { recordRatingRemarks: record_score[wear]!.remark, coatRatingRemarks: loose_score[wear]!.remark },
      }
    })
  })
}

function artistGoods({ catalogue }: Samples): ShopProduct[] {
  return [...catalogue.artists.values()].flatMap(({ id, starName }) => {
    const dice = new Dice(`goods ${id}`)
    return dice.some(merchandise, dice.whole(0, merchandise.length)).map(({ kind, name, price, category }, index) => ({
      id: 1_000_000 + id * 10 + index,
      starId: id,
      title: `${starName} ${name}`,
      pic: `/pictures/goods/${kind}-${id}.svg`,
      salePrice: price.toFixed(2),
      marketPrice: dice.happens(50) ? (price * 1.25).toFixed(2) : undefined,
      sellStock: dice.whole(0, 300),
      categoryNames: [{ pName: '音乐周边', name: category }],
    }))
  })
}

export const sampleProducts = (samples: Samples): readonly ShopProduct[] => [...copies(samples), ...artistGoods(samples)]
