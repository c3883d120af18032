import { expect, test, vi } from 'vitest'
import { watch } from 'vue'
import { toast } from '@/kit/toasts'
import { activePage } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { RatingBindType, RatingScoreType, type RatingPartDraft } from '@/types/catalogue'
import { order_list, product_review_statistics, score_save, sysScore_orderScore, upload_file } from '@/types/endpoints'
import { OrderState } from '@/types/order'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'

const ROUTE = 'mine/comments/comments'
const SELLER_SECTION = '.sec:last-of-type'

/** Opens the review form for a completed order with two products and no review. */
async function openForm() {
  const connection = connect()
  signInUser()
  const orders = await callServer('GET', order_list, { state: OrderState.completed, limit: 50 })
  const order = orders.find(({ isEvaluate, products }) => !isEvaluate && products!.length === 2)!
  return { connection, order, ...(await openAppWith(connection, ROUTE, { id: order.id })) }
}

test('submits a review once despite a dropped response, with a rating of each product and of the seller', async () => {
  const form = await openForm()
  await form.press('发表评价')
  expect([toast.value?.message, form.connection.requestsTo(score_save)]).toEqual(['请对卖家进行评分', []])

  const [product] = form.order.products!
  const statisticsBefore = await callServer('GET', product_review_statistics, { productId: product!.id })
  await form.press('2星')
  await form.app.find('textarea').setValue('角上压了一道')
  await form.press('4星', SELLER_SECTION)
  form.connection.network.droppedPath = score_save
  void form.tap('发表评价')
  await form.press('发表评价')
  expect(activePage.value!.route).not.toBe(ROUTE)
  form.connection.network.droppedPath = undefined

  const sentReviews = form.connection
    .requestsTo(score_save)
    .map(({ fields }) => JSON.parse(fields.scoreList!) as RatingPartDraft[])
  expect(sentReviews).toHaveLength(1)
  expect(sentReviews[0]!.map(({ bindType, score, scoreType }) => [bindType, score, scoreType])).toEqual([
    [RatingBindType.goods, 2, RatingScoreType.goods],
    [RatingBindType.goods, 5, RatingScoreType.goods],
    [RatingBindType.seller, 4, RatingScoreType.seller],
  ])
  const savedReviews = await callServer('GET', sysScore_orderScore, { orderId: form.order.id })
  expect(savedReviews[0]).toMatchObject({ score: 2, evaluateText: '角上压了一道', product: { id: product!.id } })
  // Two stars count as a bad rating.
  const statisticsAfter = await callServer('GET', product_review_statistics, { productId: product!.id })
  expect([statisticsAfter.ratingAll, statisticsAfter.ratingBad]).toEqual([
    statisticsBefore.ratingAll + 1,
    statisticsBefore.ratingBad + 1,
  ])
  // The server accepts only one review of an order.
  await expect(callServer('POST', score_save, form.connection.requestsTo(score_save)[0]!.fields)).rejects.toThrow(
    'refused',
  )
})

test.each([
  ['the same review', [], '评分成功'],
  ['a changed review', ['1星'], '上一次提交的内容已送达，本次未提交'],
])(
  "after a dropped response, doesn't submit %s if the server has saved the first one, and says so",
  async (_, changedStars, expectedToast) => {
    const { connection, press } = await openForm()
    await press('4星', SELLER_SECTION)
    connection.network.droppedPath = 'all'
    await press('发表评价')
    connection.network.droppedPath = undefined
    for (const star of changedStars) await press(star)
    await press('发表评价')
    expect([toast.value?.message, connection.requestsTo(score_save).length]).toEqual([expectedToast, 1])
  },
)

test('waits for the pictures before it submits a review, and shows a toast for the upload and the review', async () => {
  const form = await openForm()
  vi.spyOn(phone, 'choosePictures').mockResolvedValue([new File(['x'], 'cover.png', { type: 'image/png' })])
  let finishUpload!: (picture: { src: string }) => void
  form.connection.network.responses[upload_file] = new Promise((resolve) => (finishUpload = resolve))
  await form.press('4星', SELLER_SECTION)
  void form.tap('上传图片')
  await vi.waitFor(() => expect(form.connection.requestsTo(upload_file)).toHaveLength(1))
  const toastMessages: unknown[] = []
  const stopWatching = watch(toast, (newToast) => toastMessages.push(newToast?.message), { flush: 'sync' })
  void form.tap('发表评价')
  expect(form.connection.requestsTo(score_save)).toEqual([])

  finishUpload({ src: '/cover.png' })
  await form.rendered()
  stopWatching()
  expect(toastMessages).toEqual(expect.arrayContaining(['上传成功', '评分成功']))
  const [firstRating] = JSON.parse(form.connection.requestsTo(score_save)[0]!.fields.scoreList!) as RatingPartDraft[]
  expect(firstRating).toMatchObject({ buyShow: '/cover.png' })
})
