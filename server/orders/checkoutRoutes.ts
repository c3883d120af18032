import type { AppraisedLine } from '../../src/types/checkout'
import { appraisal_fee, order_create, purchase_freight } from '../../src/types/endpoints'
import { DeliveryMode, OtcFlag } from '../../src/types/shop'
import { toCents } from '../../src/utils/money'
import { handleTeamPayment } from '../activities/teams'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { serverConfig } from '../operator/settings'
import { toYuan } from '../shop/prices'
import { total } from '../shop/products'
import { appraisalFees, shippingCosts } from './amounts'
import { type CheckoutChoices, placeOrder, toPricedLines } from './ordering'
import { awaitPayment } from './orderSteps'

const parseIds = (text: string) => text.match(/\d+/g)?.map(Number) ?? []

/** Returns the store's address for pickup, otherwise the delivery address that the user has selected. */
function deliveryAddress(request: ApiRequest, mode: DeliveryMode, storeId: number): string {
  const { stores, addresses } = request.world
  const store = stores.byId(storeId)
  if (!store) throw new ApiError(mode === DeliveryMode.pickup ? '请选择提货门店' : '请选择发货门店')
  if (mode !== DeliveryMode.pickup) {
    const { address, house } = addresses.getOwn(request.requireUser().id, request.number('addressId'))
    return address + house
  }
  const { isBusiness: isOpen, isGoods: offersPickup } = store
  if (!isOpen) throw new ApiError('该门店暂未营业')
  if (!offersPickup) throw new ApiError('该门店，不提供自提服务')
  return store.address ?? ''
}

function readReceiver(request: ApiRequest, mode: DeliveryMode) {
  if (mode !== DeliveryMode.pickup)
    return request.world.addresses.getOwn(request.requireUser().id, request.number('addressId'))
  return { name: request.text('userName'), phone: request.text('phone') }
}

function readChoices(request: ApiRequest): CheckoutChoices {
  const mode = request.number('mode') as DeliveryMode
  if (!Object.values(DeliveryMode).includes(mode)) throw new ApiError('请选择配送方式')
  const shopId = request.number('shopId') || undefined
  const merchantId = request.number('merchantId')
  const address = deliveryAddress(request, mode, shopId ?? merchantId)
  const { name, phone } = readReceiver(request, mode)
  return {
    mode,
    address,
    name,
    phone,
    merchantId,
    shopId,
    referrerId: request.number('pid') || undefined,
    orderType: request.number('orderType', 1),
    appraisalType: mode === DeliveryMode.pickup ? 0 : request.number('isAppraisal'),
    couponIds: parseIds(request.text('couponIds')),
    wallet: toCents(request.number('balancePayMoney')),
    offline: toCents(request.number('offlinePaymentMoney')),
    note: request.text('node'),
    deliveryTime: request.text('jsonDate'),
  }
}

function createOrder(request: ApiRequest): number {
  const { world } = request
  const user = request.requireUser()
  const lines = world.carts.findLines(user.id, request.text('ids'))
  // A repeated submission contains cart lines that have already been ordered and no longer exist.
  if (lines.length < new Set(parseIds(request.text('ids'))).size)
    throw new ApiError('商品已下单或已从购物车移除，请重新选择')
  const isOverseas = lines.some(({ productId }) => world.products.get(productId).isOtc === OtcFlag.overseas)
  if (isOverseas && !request.text('idcard')) throw new ApiError('请填写身份证号码')
  const id = placeOrder({ world, user }, lines, readChoices(request))
  awaitPayment(world, id, Number(serverConfig.order_cancel_expire_time), () => handleTeamPayment(world, id))
  return id
}

/** Checkout endpoints. Prices and fees are calculated here, never taken from the request. */
export function checkoutRoutes({ get, post }: Endpoints) {
  get(purchase_freight, (request) => {
    const user = request.requireUser()
    const { carts, addresses } = request.world
    const { address } = addresses.getOwn(user.id, request.number('addressId'))
    const lines = toPricedLines(request, carts.findLines(user.id, request.text('ids')))
    const { postage, appraisalPostage } = shippingCosts(lines, address, request.number('isAppraisal'))
    return { postMoney: toYuan(postage), appraisalPostMoney: toYuan(appraisalPostage) }
  })
  get(appraisal_fee, (request) => {
    const { products, coupons } = request.world
    const user = request.requireUser()
    const lines = (request.json<AppraisedLine[]>('params') ?? []).map(({ id, quantity }) => ({
      goods: products.get(Number(id)),
      quantity,
    }))
    const recordLines = lines.filter(({ goods }) => goods.recordLibraryId)
    const feeCoupons = parseIds(request.text('couponIds')).map((id) => coupons.getUsable(user.id, id, recordLines))
    const fees = appraisalFees(
      total(recordLines.map(({ quantity }) => Number(quantity))),
      request.number('isAppraisal'),
      feeCoupons,
    )
    return {
      noExempt: toYuan(fees.defects + fees.authenticity),
      exempt: toYuan(fees.promotional.defects + fees.promotional.authenticity),
      defectsAndVersionsMoney: toYuan(fees.defects),
      authenticityMoney: toYuan(fees.authenticity),
    }
  })
  post(order_create, createOrder)
}
