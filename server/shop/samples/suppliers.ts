import type { ReturnAddress } from '../../../src/types/refund'
import type { Supplier } from '../../../src/types/shop'
import type { Accounts } from '../../users/accounts'

export const RECORDS = 1
export const MERCHANDISE = 2

const suppliers: Supplier[] = [
  { id: RECORDS, name: '南窗唱片行', businessScope: '黑胶与CD新品、官方发行' },
  { id: MERCHANDISE, name: '慢转杂货', businessScope: '音乐周边、唱片养护与音响器材' },
]

/** Where they take goods back. */
export const returnAddresses: Record<number, ReturnAddress> = {
  [RECORDS]: {
    address: '浙江省杭州市拱墅区小河直街 26 号 南窗唱片仓库',
    contactName: '许晚',
    contactPhone: '13800136021',
  },
  [MERCHANDISE]: { address: '上海市宝山区示例路 88 号 2 号库', contactName: '慢转仓库', contactPhone: '021-0000-0288' },
}

/** Who sends the goods. Users who sell their own copies are suppliers under their user ids. */
export function supplierOf(accounts: Accounts, id: number): Supplier & { userId?: number } {
  const supplier = suppliers.find((it) => it.id === id)
  return supplier ?? { id, name: accounts.byId(id)?.nickName ?? '', userId: id }
}
