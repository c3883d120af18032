import type { DictEntry } from '@/types/catalogue'

/** Dictionary item with the state that `LabelPop` writes into it. */
export interface LabelItem extends DictEntry {
  isCheck?: boolean
  /** Items of a group. */
  children?: LabelItem[]
  /** Whether a group is expanded. */
  isShowChild?: boolean
  /** Number of ticked items in a group. */
  isCheckLength?: number
}
