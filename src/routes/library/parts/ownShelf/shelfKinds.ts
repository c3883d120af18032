import type { HaveWantRow, HiddenParts, ShelfKind } from '@/types/userHome'
import { HAVE, WANT } from '@/types/userHome'

interface Texts {
  /** The privacy setting that hides the list from others. */
  hides: keyof HiddenParts
  icon: string
  counted: (row: HaveWantRow) => string
  removed: string
  shared: (title: string) => string
}

/** Differences between the lists of owned and of wanted records. */
export const shelfKinds: Record<ShelfKind, Texts> = {
  [HAVE]: {
    hides: 'showOrHideHave',
    icon: 'yyy',
    counted: ({ haveNo = 0 }) => `${haveNo}人已拥有`,
    removed: '已从我拥有中删除该唱片',
    shared: (title) => `我拥有${title}这张唱片`,
  },
  [WANT]: {
    hides: 'showOrHideWant',
    icon: 'wxy',
    counted: ({ wantNo = 0 }) => `${wantNo}人想要`,
    removed: '已从我想要中删除该唱片',
    shared: (title) => `我想要${title}这张唱片`,
  },
}
