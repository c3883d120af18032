import type { ReturnAddress } from '../../src/types/refund'
import type { SupplierDetail } from '../../src/types/shop'
import type { Accounts } from '../users/accounts'

export const RECORD_SUPPLIER_ID = 1
export const MERCHANDISE_SUPPLIER_ID = 2

/** Suppliers that aren't users of the app. */
const suppliers: SupplierDetail[] = [
  {
    id: RECORD_SUPPLIER_ID,
    name: '南窗唱片行',
    businessScope:
      '黑胶与CD新品、官方发行；二手唱片的收购、清洗与寄售；唱片封套与内袋的定制；唱机的调校、唱针更换与上门安装；独立厂牌的代理发行，以及每月第二个周六的试听会。',
    fanwei: 1,
    haveLicenseNo: 1,
    number: 'NC-2014-0026',
    areaAdd: '浙江省 杭州市 拱墅区',
  },
  {
    id: MERCHANDISE_SUPPLIER_ID,
    name: '慢转杂货',
    businessScope: '音乐周边、唱片养护与音响器材',
    haveLicenseNo: 1,
    number: 'MZ-2019-0088',
    areaAdd: '上海市 宝山区',
  },
]

/** Addresses to which buyers return goods, by supplier id. */
export const returnAddresses: Record<number, ReturnAddress> = {
  [RECORD_SUPPLIER_ID]: {
    address: '浙江省杭州市拱墅区小河直街 26 号 南窗唱片仓库',
    contactName: '许晚',
    contactPhone: '13800136021',
  },
  [MERCHANDISE_SUPPLIER_ID]: {
    address: '上海市宝山区示例路 88 号 2 号库',
    contactName: '慢转仓库',
    contactPhone: '021-0000-0288',
  },
}

/**
 * Returns a supplier by id. Users who sell their own copies have their user id as supplier id. Only they have a
 * `userId` in the result.
 */
export function supplierOf(accounts: Accounts, id: number): SupplierDetail & { userId?: number } {
  const supplier = suppliers.find((it) => it.id === id)
  const { nickName = '', supplierName = nickName, provinceName, cityName } = accounts.byId(id) ?? {}
  return supplier ?? { id, name: supplierName, areaAdd: [provinceName, cityName].join(' ').trim(), userId: id }
}
