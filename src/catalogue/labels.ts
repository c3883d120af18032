import type { DictEntry } from '@/types/catalogue'

/** A dictionary item with what the label sheet writes into it. */
export interface LabelItem extends DictEntry {
  isCheck?: boolean
  /** On a group: its items, whether they show, and how many are ticked. */
  children?: LabelItem[]
  isShowChild?: boolean
  isCheckLength?: number
}
