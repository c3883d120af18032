import type { Supplier } from '../../../src/types/shop'
import type { Accounts } from '../../users/accounts'

export const RECORDS = 1
export const MERCHANDISE = 2

const suppliers: Supplier[] = [
  { id: RECORDS, name: '南窗唱片行', businessScope: '黑胶与CD新品、官方发行' },
  { id: MERCHANDISE, name: '慢转杂货', businessScope: '音乐周边、唱片养护与音响器材' },
]

/** Who sends the goods. Users who sell their own copies are suppliers under their user ids. */
export function supplierOf(accounts: Accounts, id: number): Supplier & { userId?: number } {
  const supplier = suppliers.find((it) => it.id === id)
  return supplier ?? { id, name: accounts.byId(id)?.nickName ?? '', userId: id }
}
