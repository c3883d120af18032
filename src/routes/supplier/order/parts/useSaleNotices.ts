import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { fabulous_auditCount, fabulous_auditUpdateIsSee } from '@/types/endpoints'
import { saleSections } from './saleSections'

/** Shows which tabs of the seller's order list have unread notices. A "centre" is a group of tabs. */
export function useSaleNotices() {
  const types = saleSections.flatMap(({ tabs }) => tabs.flatMap(({ noticeType }) => noticeType ?? [])).join(',')
  const counts = useResource(() => call('GET', fabulous_auditCount, { types }), [])
  const hasUnread = ({ noticeType }: { noticeType?: number }) =>
    noticeType !== undefined && Number(counts.data?.find(({ type }) => type === noticeType)?.seeCount) > 0

  return {
    unreadCentres: () => saleSections.map(({ tabs }) => tabs.some(hasUnread)),
    unreadTabs: (centreIndex: number) => saleSections[centreIndex]!.tabs.map(hasUnread),
    /** Marks the notices of a tab as read and reloads the counts of all tabs. */
    async markTabRead(centreIndex: number, tabIndex: number) {
      const { noticeType } = saleSections[centreIndex]!.tabs[tabIndex]!
      if (noticeType !== undefined) await call('POST', fabulous_auditUpdateIsSee, { types: [noticeType] })
      await counts.load()
    },
  }
}
