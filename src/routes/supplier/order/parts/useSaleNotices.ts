import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { fabulous_auditCount, fabulous_auditUpdateIsSee } from '@/types/endpoints'
import { saleCentres } from './saleCentres'

/** Unread notices by section and tab of the seller's order list. */
export function useSaleNotices() {
  const types = saleCentres.flatMap(({ tabs }) => tabs.flatMap(({ noticeType }) => noticeType ?? [])).join(',')
  const counts = useResource(() => call('GET', fabulous_auditCount, { types }), [])
  const hasUnread = ({ noticeType }: { noticeType?: number }) =>
    noticeType !== undefined && Number(counts.data?.find(({ type }) => type === noticeType)?.seeCount) > 0

  return {
    unreadCentres: () => saleCentres.map(({ tabs }) => tabs.some(hasUnread)),
    unreadTabs: (centre: number) => saleCentres[centre]!.tabs.map(hasUnread),
    /** Marks a tab as seen and reloads the counts of all tabs. */
    async markSeen(centre: number, tab: number) {
      const { noticeType } = saleCentres[centre]!.tabs[tab]!
      if (noticeType !== undefined) await call('POST', fabulous_auditUpdateIsSee, { types: [noticeType] })
      await counts.load()
    },
  }
}
