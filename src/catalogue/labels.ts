import type { DictEntry } from '@/types/catalogue'

/** Dictionary item, or group of items, in the sheet `LabelPop`, which updates these fields. */
export interface LabelItem extends DictEntry {
  isCheck?: boolean
  children?: LabelItem[]
  /** Whether a group is expanded. */
  isShowChild?: boolean
  /** Number of ticked items in a group. */
  isCheckLength?: number
}
