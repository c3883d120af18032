import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { fabulous_auditCount, fabulous_auditUpdateIsSee } from '@/types/endpoints'
import { saleSections } from './saleSections'

/** Returns which sections and tabs of the seller's order list have unread notices, and marks the notices as read. */
export function useSaleNotices() {
  const types = saleSections.flatMap(({ tabs }) => tabs.flatMap(({ noticeType }) => noticeType ?? [])).join(',')
  const counts = useResource(() => call('GET', fabulous_auditCount, { types }), [])
  const hasUnread = ({ noticeType }: { noticeType?: number }) =>
    noticeType !== undefined && Number(counts.data?.find(({ type }) => type === noticeType)?.seeCount) > 0

  return {
    unreadSections: () => saleSections.map(({ tabs }) => tabs.some(hasUnread)),
    unreadTabs: (sectionIndex: number) => saleSections[sectionIndex]!.tabs.map(hasUnread),
    /** Marks the notices of a tab as read and reloads the counts of all tabs. */
    async markTabRead(sectionIndex: number, tabIndex: number) {
      const { noticeType } = saleSections[sectionIndex]!.tabs[tabIndex]!
      if (noticeType !== undefined) await call('POST', fabulous_auditUpdateIsSee, { types: [noticeType] })
      await counts.load()
    },
  }
}
