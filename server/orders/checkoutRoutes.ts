import type { AppraisedLine } from '../../src/types/checkout'
import { appraisal_fee, order_create, purchase_freight } from '../../src/types/endpoints'
import { DeliveryMode, OtcFlag } from '../../src/types/shop'
import { cents } from '../../src/utils/money'
import { teamPaid } from '../activities/teams'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { serverConfig } from '../operator/settings'
import { yuan } from '../shop/prices'
import { total } from '../shop/products'
import { appraisalFees, freight } from './amounts'
import { type Choices, placeOrder, priced } from './ordering'
import { awaitPayment } from './orderSteps'

const idsIn = (text: string) => text.match(/\d+/g)?.map(Number) ?? []

/** Returns the address of the store for pickup, otherwise the user's chosen address. */
function destination(asked: Asked, mode: DeliveryMode, storeId: number): string {
  const { stores, addresses } = asked.world
  const store = stores.byId(storeId)
  if (!store) throw new Refusal(mode === DeliveryMode.pickup ? '请选择提货门店' : '请选择发货门店')
  if (mode !== DeliveryMode.pickup) {
    const { address, house } = addresses.own(asked.signedIn().id, asked.number('addressId'))
    return address + house
  }
  if (!store.isBusiness) throw new Refusal('该门店暂未营业')
  if (!store.isGoods) throw new Refusal('该门店，不提供自提服务')
  return store.address ?? ''
}

function receiver(asked: Asked, mode: DeliveryMode) {
  if (mode !== DeliveryMode.pickup) return asked.world.addresses.own(asked.signedIn().id, asked.number('addressId'))
  return { name: asked.text('userName'), phone: asked.text('phone') }
}

function choicesOf(asked: Asked): Choices {
  const mode = asked.number('mode') as DeliveryMode
  if (!Object.values(DeliveryMode).includes(mode)) throw new Refusal('请选择配送方式')
  const shopId = asked.number('shopId') || undefined
  const merchantId = asked.number('merchantId')
  const address = destination(asked, mode, shopId ?? merchantId)
  const { name, phone } = receiver(asked, mode)
  return {
    mode,
    address,
    name,
    phone,
    merchantId,
    shopId,
    recommender: asked.number('pid') || undefined,
    orderType: asked.number('orderType', 1),
    isAppraisal: mode === DeliveryMode.pickup ? 0 : asked.number('isAppraisal'),
    couponIds: idsIn(asked.text('couponIds')),
    wallet: cents(asked.number('balancePayMoney')),
    offline: cents(asked.number('offlinePaymentMoney')),
    note: asked.text('node'),
    sendTime: asked.text('jsonDate'),
  }
}

function create(asked: Asked): number {
  const { world } = asked
  const user = asked.signedIn()
  const lines = world.carts.wanted(user.id, asked.text('ids'))
  if (lines.length < new Set(idsIn(asked.text('ids'))).size) throw new Refusal('商品已下单或已从购物车移除，请重新选择')
  const isOverseas = lines.some(({ productId }) => world.products.get(productId).isOtc === OtcFlag.overseas)
  if (isOverseas && !asked.text('idcard')) throw new Refusal('请填写身份证号码')
  const id = placeOrder({ world, user }, lines, choicesOf(asked))
  awaitPayment(world, id, Number(serverConfig.order_cancel_expire_time), () => teamPaid(world, id))
  return id
}

/** Checkout endpoints. Prices and fees are calculated here, never taken from the request. */
export function checkoutRoutes({ get, post }: Endpoints) {
  get(purchase_freight, (asked) => {
    const user = asked.signedIn()
    const { carts, addresses } = asked.world
    const { address } = addresses.own(user.id, asked.number('addressId'))
    const lines = priced(asked, carts.wanted(user.id, asked.text('ids')))
    const { post: postage, appraisalPost } = freight(lines, address, asked.number('isAppraisal'))
    return { postMoney: yuan(postage), appraisalPostMoney: yuan(appraisalPost) }
  })
  get(appraisal_fee, (asked) => {
    const { products, coupons } = asked.world
    const user = asked.signedIn()
    const lines = (asked.json<AppraisedLine[]>('params') ?? []).map(({ id, quantity }) => ({
      goods: products.get(Number(id)),
      quantity,
    }))
    const records = lines.filter(({ goods }) => goods.recordLibraryId)
    const waiving = idsIn(asked.text('couponIds')).map((id) => coupons.usable(user.id, id, records))
    const fees = appraisalFees(
      total(records.map(({ quantity }) => Number(quantity))),
      asked.number('isAppraisal'),
      waiving,
    )
    return {
      noExempt: yuan(fees.defects + fees.authenticity),
      exempt: yuan(fees.promotional.defects + fees.promotional.authenticity),
      defectsAndVersionsMoney: yuan(fees.defects),
      authenticityMoney: yuan(fees.authenticity),
    }
  })
  post(order_create, create)
}
