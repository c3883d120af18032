import {
  coupon_purchase,
  library_purchase_createOrder,
  libraryPurchase_delete,
  libraryPurchase_list,
  libraryPurchase_save,
  libraryPurchase_update,
} from '../../src/types/endpoints'
import { CouponState } from '../../src/types/coupon'
import { type PurchaseDraft, type PurchaseRequest, RequestState } from '../../src/types/purchaseRequests'
import { cents } from '../../src/utils/money'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { entryRow } from '../catalogue/catalogueRoutes'
import type { Row } from '../table'
import { timeText } from '../time'
import { yuan } from './prices'
import type { StoredRequest } from './purchaseRequests'
import { answerSoon, closeOrder, orderFor, settleRequests } from './purchaseRequestSteps'

const { sent, toPay, refused, answered, cancelled } = RequestState
const MAY_ANSWER: number[] = [refused, answered]

function requestRow(asked: Asked<never>, request: Row<StoredRequest>): PurchaseRequest {
  const { userId: _userId, seen: _seen, version, idealPrice, fee, orderId, ...row } = request
  const { catalogue, orders } = asked.world
  const order = orders.find(orderId)
  return {
    ...row,
    recordLibrary: entryRow(asked, catalogue.record(version)),
    idealPrice: yuan(idealPrice),
    purchaseOnBehalf: fee === undefined ? undefined : yuan(fee),
    orderId,
    orderDTO: order && {
      createDate: timeText(order.createDate),
      orderState: order.state,
      discountMoney: yuan(order.amounts.discount),
    },
  }
}

function save(asked: Asked<PurchaseDraft>) {
  const { catalogue, purchaseRequests: requests } = asked.world
  const { id: userId } = asked.signedIn()
  const version = catalogue.record(Number(asked.json<{ id: number }>('recordLibraryDTO')?.id))
  const draft = asked.json<PurchaseDraft['recordLibraryPurchaseDTO']>('recordLibraryPurchaseDTO')
  const [quantity, idealPrice] = [Number(draft?.quantity), cents(draft?.idealPrice)]
  if (!draft || !Number.isInteger(quantity) || quantity < 1 || idealPrice <= 0)
    throw new Refusal('请填写数量和理想价格')
  const { id, name = '', phone = '', address = '', guestBook = '' } = draft
  const fields = { version: version.id, quantity, idealPrice, name, phone, address, guestBook }
  if (id) {
    if (requests.own(userId, Number(id)).state !== sent) throw new Refusal('平台已处理该申请，不能再修改')
    requests.change(Number(id), fields)
  } else answerSoon(asked.world, requests.add({ ...fields, userId, state: sent }).id)
  return null
}

/** Endpoints for purchases on behalf. The requests contain addresses, so users can only access their own. */
export function purchaseRequestRoutes({ get, post }: Endpoints) {
  post(libraryPurchase_save, save)
  get(libraryPurchase_list, (asked) => {
    const { id } = asked.signedIn()
    settleRequests(asked.world, id)
    return asked.page(asked.world.purchaseRequests.in(id, asked.number('state'))).map((it) => requestRow(asked, it))
  })
  post(libraryPurchase_update, (asked) => {
    const { purchaseRequests: requests } = asked.world
    const { id: user } = asked.signedIn()
    settleRequests(asked.world, user)
    const request = requests.own(user, asked.number('id'))
    const isAnswerable = MAY_ANSWER.includes(request.state) && !request.isReject
    if (asked.text('isReject')) {
      if (!isAnswerable) throw new Refusal('该代购申请当前不能拒绝')
      requests.change(request.id, { isReject: 1 })
    } else if (asked.number('state') === toPay) {
      if (!isAnswerable) throw new Refusal('该代购申请当前不能同意')
      requests.change(request.id, { state: toPay })
    } else {
      if (request.state !== toPay) throw new Refusal('该代购申请当前不能取消')
      closeOrder(asked.world, request)
      requests.change(request.id, { state: cancelled })
    }
    return null
  })
  post(libraryPurchase_delete, (asked) => {
    const { purchaseRequests: requests } = asked.world
    const request = requests.own(asked.signedIn().id, asked.number('id'))
    if (request.state === toPay) throw new Refusal('该代购数据已处理，请与平台客服联系尝试删除')
    requests.remove(request.id)
    return null
  })
  post(library_purchase_createOrder, (asked) => {
    const user = asked.signedIn()
    const request = asked.world.purchaseRequests.own(user.id, asked.number('id'))
    return orderFor(asked.world, user, request, asked.number('couponUserId') || undefined)
  })
  get(coupon_purchase, (asked) =>
    asked.world.coupons
      .inState(asked.signedIn().id, CouponState.unused)
      .filter(({ offer }) => offer.only === 'purchases')
      .map(({ id, offer: { only: _only, ...offer } }) => ({ ...offer, id, isUse: true })),
  )
}
