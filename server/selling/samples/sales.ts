import { OrderState } from '../../../src/types/order'
import { RefundState, RefundType } from '../../../src/types/refund'
import { placeSamples, type SampleOrder } from '../../orders/samples/orders'
import type { People } from '../../users/samples/people'
import type { World } from '../../world'

const { toShip, shipped, completed } = OrderState

/** What others have bought from the seller who can sign in, the oldest first; one copy each. */
const samples: Omit<SampleOrder, 'goods'>[] = [
  { state: completed, ago: 52 },
  { state: completed, ago: 31 },
  { state: completed, ago: 18 },
  { state: shipped, ago: 5 },
  { state: shipped, ago: 4, refund: { type: RefundType.goods, steps: [RefundState.asked] } },
  { state: toShip, ago: 1.2, refund: { type: RefundType.money, steps: [RefundState.asked] } },
  { state: toShip, ago: 0.8, note: '封套角请多包一层，谢谢老唐' },
  { state: toShip, ago: 0.1 },
]

export function addSampleSales(world: World, { fans }: People) {
  const seller = world.accounts.reachable().find(({ supplierId }) => supplierId)
  const copies = world.products.all().filter((it) => it.supplierId === seller?.id && it.skus[0]!.stock > 0)
  samples.forEach((sample, index) => {
    const buyer = world.accounts.byId(fans[10 + index]!)!
    const to = {
      name: buyer.nickName,
      phone: `1380000${1000 + index}`,
      address: '浙江省杭州市拱墅区',
      house: '示例路 20 号',
    }
    placeSamples(world, buyer.id, to, [{ ...sample, goods: [[copies[10 + index * 7]!.id, 1]] }])
  })
}
