import {
  coupon_purchase,
  library_purchase_createOrder,
  libraryPurchase_delete,
  libraryPurchase_list,
  libraryPurchase_save,
  libraryPurchase_update,
} from '../../src/types/endpoints'
import { CouponState } from '../../src/types/coupon'
import { type PurchaseDraft, type PurchaseRequest, PurchaseRequestState } from '../../src/types/purchaseRequests'
import { toCents } from '../../src/utils/money'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { toEntryResponse } from '../catalogue/catalogueRoutes'
import type { Row } from '../table'
import { timeText } from '../time'
import { toYuan } from './prices'
import type { StoredPurchaseRequest } from './purchaseRequests'
import {
  scheduleOperatorResponse,
  cancelUnpaidOrder,
  createPurchaseOrder,
  completePaidRequests,
} from './purchaseRequestSteps'

const { sent, toPay, refused, answered, cancelled } = PurchaseRequestState
/** States in which the operator has replied, and the user can accept or reject the reply. */
const STATES_WITH_REPLY: number[] = [refused, answered]

function toPurchaseRequestResponse(
  request: ApiRequest<never>,
  purchaseRequest: Row<StoredPurchaseRequest>,
): PurchaseRequest {
  const { userId: _userId, seenNoticeType: _seen, versionId, idealPrice, fee, orderId, ...fields } = purchaseRequest
  const { catalogue, orders } = request.world
  const order = orders.find(orderId)
  return {
    ...fields,
    recordLibrary: toEntryResponse(request, catalogue.getRecord(versionId)),
    idealPrice: toYuan(idealPrice),
    purchaseOnBehalf: fee === undefined ? undefined : toYuan(fee),
    orderId,
    orderDTO: order && {
      createDate: timeText(order.createDate),
      orderState: order.state,
      discountMoney: toYuan(order.amounts.discount),
    },
  }
}

/** Adds a purchase request or changes an existing one, to which the operator hasn't replied yet. */
function savePurchaseRequest(request: ApiRequest<PurchaseDraft>) {
  const { catalogue, purchaseRequests } = request.world
  const { id: userId } = request.requireUser()
  const version = catalogue.getRecord(Number(request.json<{ id: number }>('recordLibraryDTO')?.id))
  const draft = request.json<PurchaseDraft['recordLibraryPurchaseDTO']>('recordLibraryPurchaseDTO')
  const [quantity, idealPrice] = [Number(draft?.quantity), toCents(draft?.idealPrice)]
  if (!draft || !Number.isInteger(quantity) || quantity < 1 || idealPrice <= 0)
    throw new ApiError('请填写数量和理想价格')
  const { id, name = '', phone = '', address = '', guestBook = '' } = draft
  const fields = { versionId: version.id, quantity, idealPrice, name, phone, address, guestBook }
  if (id) {
    if (purchaseRequests.getOwn(userId, Number(id)).state !== sent) throw new ApiError('平台已处理该申请，不能再修改')
    purchaseRequests.change(Number(id), fields)
  } else scheduleOperatorResponse(request.world, purchaseRequests.add({ ...fields, userId, state: sent }).id)
  return null
}

/** Accepts or rejects the operator's reply, or cancels a purchase request that has been accepted but not paid. */
function updatePurchaseRequest(request: ApiRequest) {
  const { purchaseRequests } = request.world
  const { id: userId } = request.requireUser()
  completePaidRequests(request.world, userId)
  const purchaseRequest = purchaseRequests.getOwn(userId, request.number('id'))
  const { id, state, isReject } = purchaseRequest
  const canRespond = STATES_WITH_REPLY.includes(state) && !isReject
  if (request.text('isReject')) {
    if (!canRespond) throw new ApiError('该代购申请当前不能拒绝')
    purchaseRequests.change(id, { isReject: 1 })
  } else if (request.number('state') === toPay) {
    if (!canRespond) throw new ApiError('该代购申请当前不能同意')
    purchaseRequests.change(id, { state: toPay })
  } else {
    if (state !== toPay) throw new ApiError('该代购申请当前不能取消')
    cancelUnpaidOrder(request.world, purchaseRequest)
    purchaseRequests.change(id, { state: cancelled })
  }
  return null
}

/** Endpoints for purchases on behalf. Purchase requests contain addresses, so users can only access their own. */
export function purchaseRequestRoutes({ get, post }: Endpoints) {
  post(libraryPurchase_save, savePurchaseRequest)
  get(libraryPurchase_list, (request) => {
    const { id } = request.requireUser()
    completePaidRequests(request.world, id)
    return request
      .paginate(request.world.purchaseRequests.inTab(id, request.number('state')))
      .map((it) => toPurchaseRequestResponse(request, it))
  })
  post(libraryPurchase_update, updatePurchaseRequest)
  post(libraryPurchase_delete, (request) => {
    const { purchaseRequests } = request.world
    const { id, state } = purchaseRequests.getOwn(request.requireUser().id, request.number('id'))
    if (state === toPay) throw new ApiError('该代购数据已处理，请与平台客服联系尝试删除')
    purchaseRequests.remove(id)
    return null
  })
  post(library_purchase_createOrder, (request) => {
    const user = request.requireUser()
    const purchaseRequest = request.world.purchaseRequests.getOwn(user.id, request.number('id'))
    return createPurchaseOrder(request.world, user, purchaseRequest, request.number('couponUserId') || undefined)
  })
  get(coupon_purchase, (request) =>
    request.world.coupons
      .inState(request.requireUser().id, CouponState.unused)
      .filter(({ coupon }) => coupon.restriction === 'purchaseFee')
      .map(({ id, coupon: { restriction: _restriction, ...fields } }) => ({ ...fields, id, isUse: true })),
  )
}
