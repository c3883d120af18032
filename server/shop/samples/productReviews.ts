import { RatingBindType } from '../../../src/types/catalogue'
import { Dice } from '../../dice'
import { timeInDays, timeText } from '../../time'
import type { People } from '../../users/samples/people'
import type { Samples } from '../../world'
import type { Products } from '../products'
import { MERCHANDISE_SUPPLIER_ID } from '../suppliers'

const PRODUCT_REVIEW = 1
const merchandiseTexts: Record<number, string[]> = {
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
const recordTexts: Record<number, string[]> = {
  5: ['盘面干净，边缘没有翘。', '第一面放下去就安静了，几乎没有底噪。', '封套比照片里还新，附的歌词页也在。', ''],
  4: ['声音很好，内袋有一点折痕。', '比预计晚到一天，包装很严实。'],
  3: ['盘面有细纹，不影响播放。'],
  2: ['封套的角压了一下，和描述有出入。'],
  1: ['盘面比描述的旧，已经联系卖家。'],
}
const scores = [5, 5, 5, 5, 5, 4, 4, 3, 2, 1]

const sellerTexts = ['发货快，回复也耐心。', '描述和实物一致。', '包装严实，路上没有磕碰。', '']
const buyerTexts = ['付款爽快，沟通愉快。', '收货及时，好买家。', '']

/** Adds reviews of all sellers, and of the sample user as a buyer. */
export function addUserReviews({ ratings }: Samples, products: Products, people: People) {
  const sellers = new Set(
    products.all().flatMap(({ supplierId }) => (supplierId > MERCHANDISE_SUPPLIER_ID ? supplierId : [])),
  )
  const addReviews = (bindType: RatingBindType, orderId: number, texts: string[], dice: Dice, maxCount: number) => {
    for (const uid of dice.pickMany(people.reviewerIds, dice.integer(2, maxCount)))
      ratings.add({
        uid,
        bindType,
        orderId,
        score: dice.pick([5, 5, 5, 4, 4, 3]),
        evaluateText: dice.pick(texts),
        buyShow: '',
        isAnonymity: dice.withProbability(20) ? 1 : 0,
        createDate: timeText(timeInDays(-dice.next() * 200)),
      })
  }
  for (const id of sellers) addReviews(RatingBindType.seller, id, sellerTexts, new Dice(`seller ${id}`), 24)
  addReviews(RatingBindType.buyer, people.sampleUserId, buyerTexts, new Dice('buyer'), 6)
}

/** Adds reviews to most merchandise and some records. The other products have none. */
export function addProductReviews({ ratings }: Samples, products: Products, people: People) {
  for (const { id, recordLibraryId, soldCount } of products.all()) {
    const dice = new Dice(`reviews ${id}`)
    if (dice.withProbability(recordLibraryId ? 75 : 25)) continue
    for (const uid of dice.pickMany(
      people.reviewerIds,
      Math.min(soldCount, dice.integer(1, recordLibraryId ? 2 : 26)),
    )) {
      const score = dice.pick(scores)
      ratings.add({
        uid,
        bindType: PRODUCT_REVIEW,
        orderId: id,
        score,
        evaluateText: dice.pick((recordLibraryId ? recordTexts : merchandiseTexts)[score]!),
        buyShow: dice.withProbability(25)
          ? [1, 2]
              .slice(0, dice.integer(1, 2))
              .map((n) => `/pictures/photo/shelf-${uid * 10 + n}.svg`)
              .join(',')
          : '',
        isAnonymity: dice.withProbability(20) ? 1 : 0,
        createDate: timeText(timeInDays(-dice.next() * 200)),
      })
    }
  }
}
