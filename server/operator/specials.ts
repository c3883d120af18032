import type { SpecialTopic } from '../../src/types/shop'
import type { Goods } from '../shop/products'

/** Page with a selection of products. */
export type StoredSpecial = Required<Pick<SpecialTopic, 'bannerGroupId' | 'displayStyle' | 'lineNumber'>> &
  Pick<SpecialTopic, 'title' | 'backgroundColor'> & {
    id: number
    includesProduct: (goods: Goods) => boolean
    maxProducts: number
  }

/** Values of `displayStyle`: all products on one white sheet, or each on its own card. */
const [SHEET, CARDS] = ['1', '2'] as const

/**
 * The samples cover both values of `displayStyle`, and one to three products per row (`lineNumber`). `bannerGroupId` is
 * a key of `banners`.
 */
export const specials: StoredSpecial[] = [
  {
    id: 1,
    title: '海盐与蓝：夏天的唱片',
    bannerGroupId: 'special1',
    backgroundColor: '#e9f1f4',
    displayStyle: SHEET,
    lineNumber: '2',
    includesProduct: ({ recordLibraryId }) => Boolean(recordLibraryId),
    maxProducts: 8,
  },
  {
    id: 2,
    title: '把唱片照顾好',
    bannerGroupId: 'special2',
    displayStyle: CARDS,
    lineNumber: '1',
    includesProduct: ({ recordLibraryId, deliverWay }) => !recordLibraryId && Boolean(deliverWay),
    maxProducts: 6,
  },
  {
    id: 3,
    bannerGroupId: 'special3',
    displayStyle: SHEET,
    lineNumber: '3',
    includesProduct: ({ recordLibraryId }) => !recordLibraryId,
    maxProducts: 9,
  },
]
