import { Dice } from '../../chance'
import { fromNow, timeText } from '../../time'
import type { People } from '../../users/samples/people'
import type { Samples } from '../../world'
import type { Products } from '../products'

const GOODS = 1
const texts: Record<number, string[]> = {
  5: [
    '包装很用心，边角都护住了。',
    '比图片上还好看，放在唱机旁边正合适。',
    '第二次买了，这次是送朋友。',
    '第二天就到了，客服回复也很快。\n用了两周，没有任何问题。',
    '做工扎实，比想象中有分量。',
    '',
  ],
  4: ['东西不错，就是比预计晚到了一天。', '颜色比照片深一点点，可以接受。', ''],
  3: ['中规中矩，对得起价格。', '功能没问题，包装盒压扁了一角。'],
  2: ['用了几次就有点松，希望改进。'],
  1: ['尺寸和描述对不上，已经联系客服。'],
}
const stars = [5, 5, 5, 5, 5, 4, 4, 3, 2, 1]

/** Reviews of the goods that aren't copies of records; some have none yet. */
export function addProductReviews({ ratings }: Samples, products: Products, people: People) {
  for (const { id, recordLibraryId, sold } of products.all()) {
    const dice = new Dice(`reviews ${id}`)
    if (recordLibraryId || dice.happens(25)) continue
    for (const uid of dice.some(people.all, Math.min(sold, dice.whole(1, 26)))) {
      const score = dice.of(stars)
      ratings.add({
        uid,
        bindType: GOODS,
        orderId: id,
        score,
        evaluateText: dice.of(texts[score]!),
        buyShow: dice.happens(25)
          ? [1, 2]
              .slice(0, dice.whole(1, 2))
              .map((n) => `/pictures/photo/shelf-${uid * 10 + n}.svg`)
              .join(',')
          : '',
        isAnonymity: dice.happens(20) ? 1 : 0,
        createDate: timeText(fromNow(-dice.next() * 200)),
      })
    }
  }
}
