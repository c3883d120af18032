import { factIcons } from '@/catalogue/rowFacts'
import { type HaveWantRow, type PrivacySettings, ShelfKind } from '@/types/userHome'

export interface ShelfOptions {
  /** Name of the privacy setting that hides the list from other users. */
  privacyField: keyof PrivacySettings
  /** Icon for the number of users. */
  icon: string
  /** Formats the number of users who own or want the record. */
  formatCount: (row: HaveWantRow) => string
  removedMessage: string
  formatShareTitle: (title: string) => string
}

/** Differences between the lists of owned and of wanted records. */
export const optionsByShelf: Record<ShelfKind, ShelfOptions> = {
  [ShelfKind.have]: {
    privacyField: 'showOrHideHave',
    icon: factIcons.owners,
    formatCount: ({ haveNo = 0 }) => `${haveNo}人已拥有`,
    removedMessage: '已从我拥有中删除该唱片',
    formatShareTitle: (title) => `我拥有${title}这张唱片`,
  },
  [ShelfKind.want]: {
    privacyField: 'showOrHideWant',
    icon: factIcons.wantedBy,
    formatCount: ({ wantNo = 0 }) => `${wantNo}人想要`,
    removedMessage: '已从我想要中删除该唱片',
    formatShareTitle: (title) => `我想要${title}这张唱片`,
  },
}
