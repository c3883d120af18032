import type { StoredRecord } from '../../catalogue/catalogue'
import type { Row } from '../../table'
import { timeInDays, timeText } from '../../time'
import type { Goods, StockedSku } from '../products'
import { subcategoryId } from '../categories'
import { MERCHANDISE_SUPPLIER_ID } from '../suppliers'

/**
 * Creates a product with default values. Unless `fields` contains SKUs, it has a single one with the values in `sku`.
 */
export const createProduct = (
  id: number,
  fields: Partial<Goods> & Pick<Goods, 'title' | 'pic'>,
  sku: Partial<StockedSku> = {},
): Row<Goods> => ({
  id,
  images: fields.pic ? [fields.pic] : [],
  detail: '',
  listedAt: timeText(timeInDays(-30)),
  isOnSale: true,
  categoryId: subcategoryId('其他'),
  supplierId: MERCHANDISE_SUPPLIER_ID,
  starIds: [],
  specificationGroups: [],
  skus: [{ id: id * 10, values: [], price: 0, stock: 10, reservedCount: 0, ...sku }],
  soldCount: 0,
  terms: {},
  ...fields,
})

/** Category and drawing of each format. Digital formats aren't sold. */
const formats: Record<string, [category: string, drawing: string]> = {
  黑胶唱片LP: ['LP', 'record'],
  黑胶EP: ['EP与单曲', 'record'],
  黑胶套装: ['黑胶套装', 'record'],
  CD唱片: ['CD', 'cd'],
  SACD唱片: ['SACD', 'cd'],
  盒式磁带: ['盒式磁带', 'cassette'],
}
export function formatOf({ pid, fieldMap }: StoredRecord) {
  const [category, kind] =
    formats[(JSON.parse(fieldMap.album_properties ?? '[]') as { dictName: string }[])[0]?.dictName ?? ''] ?? []
  return category && kind
    ? { categoryId: subcategoryId(category), photo: `/pictures/goods/${kind}-${pid}.svg` }
    : undefined
}
