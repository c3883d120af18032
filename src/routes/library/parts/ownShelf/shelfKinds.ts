import { type HaveWantRow, type PrivacySettings, ShelfKind } from '@/types/userHome'

interface ShelfOptions {
  /** Name of the privacy setting that hides the list from other users. */
  privacyField: keyof PrivacySettings
  icon: string
  formatCount: (row: HaveWantRow) => string
  removedMessage: string
  formatShareTitle: (title: string) => string
}

/** Differences between the lists of owned and of wanted records. */
export const shelfKinds: Record<ShelfKind, ShelfOptions> = {
  [ShelfKind.have]: {
    privacyField: 'showOrHideHave',
    icon: 'yyy',
    formatCount: ({ haveNo = 0 }) => `${haveNo}人已拥有`,
    removedMessage: '已从我拥有中删除该唱片',
    formatShareTitle: (title) => `我拥有${title}这张唱片`,
  },
  [ShelfKind.want]: {
    privacyField: 'showOrHideWant',
    icon: 'wxy',
    formatCount: ({ wantNo = 0 }) => `${wantNo}人想要`,
    removedMessage: '已从我想要中删除该唱片',
    formatShareTitle: (title) => `我想要${title}这张唱片`,
  },
}
