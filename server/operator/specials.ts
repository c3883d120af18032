import type { SpecialTopic } from '../../src/types/shop'
import type { Goods } from '../shop/products'

type StoredSpecial = Required<Pick<SpecialTopic, 'bannerGroupId' | 'displayStyle' | 'lineNumber'>> &
  Pick<SpecialTopic, 'title' | 'backgroundColor'> & {
    id: number
    includesProduct: (goods: Goods) => boolean
    maxProducts: number
  }

/**
 * Product collections, covering both layouts and one to three products per row. `bannerGroupId` is a key of `banners`.
 */
export const specials: StoredSpecial[] = [
  {
    id: 1,
    title: '海盐与蓝：夏天的唱片',
    bannerGroupId: 'special1',
    backgroundColor: '#e9f1f4',
    displayStyle: '1',
    lineNumber: '2',
    includesProduct: ({ recordLibraryId }) => Boolean(recordLibraryId),
    maxProducts: 8,
  },
  {
    id: 2,
    title: '把唱片照顾好',
    bannerGroupId: 'special2',
    displayStyle: '2',
    lineNumber: '1',
    includesProduct: ({ recordLibraryId, deliverWay }) => !recordLibraryId && Boolean(deliverWay),
    maxProducts: 6,
  },
  {
    id: 3,
    bannerGroupId: 'special3',
    displayStyle: '1',
    lineNumber: '3',
    includesProduct: ({ recordLibraryId }) => !recordLibraryId,
    maxProducts: 9,
  },
]
