import { CouponState } from '../../src/types/coupon'
import { user_centre } from '../../src/types/endpoints'
import { OrderState } from '../../src/types/order'
import type { UserCentreInfo } from '../../src/types/userCentre'
import type { ApiRequest, Endpoints } from '../endpoints'
import { COLLECTED_PRODUCT } from '../shop/products'
import { levelOf } from './memberRoutes'

function toUserCentreResponse(request: ApiRequest): UserCentreInfo {
  const { id, nickName, avatar = '', mobile, supplierId, ...user } = request.requireUser()
  const { marks, coupons, ledger, orders } = request.world
  const countOrders = (state: number) => orders.of(id).filter((order) => order.state === state).length
  return {
    id,
    nickName,
    avatar,
    mobile,
    isSupplier: supplierId ? 1 : 0,
    isDistriUser: user.isDistriUser,
    listShopBase: user.listShopBase,
    listMerchant: user.listMerchant,
    authenticationMsg: user.authenticationMsg,
    level: request.world.members.findActive(id) && levelOf(request.world, id)?.title,
    coupon: coupons.inState(id, CouponState.unused).length,
    integral: ledger.balance('points', id),
    collect: marks.markedBy(COLLECTED_PRODUCT, id).length,
    dfk: countOrders(OrderState.unpaid),
    yqr: countOrders(OrderState.toShip),
    yfh: countOrders(OrderState.shipped),
    ywc: countOrders(OrderState.completed),
  }
}

export function userCentreRoutes({ get }: Endpoints) {
  get(user_centre, toUserCentreResponse)
}
