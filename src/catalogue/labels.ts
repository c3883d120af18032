import type { DictEntry } from '@/types/catalogue'

/** Dictionary item with the state that `LabelPop` writes into it. */
export interface LabelItem extends DictEntry {
  isCheck?: boolean
  /** Groups only: their items, whether these are expanded, and how many are ticked. */
  children?: LabelItem[]
  isShowChild?: boolean
  isCheckLength?: number
}
