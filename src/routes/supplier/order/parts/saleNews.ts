import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { fabulous_auditCount, fabulous_auditUpdateIsSee } from '@/types/endpoints'
import { saleCentres } from './saleCentres'

/** Tells which centres and tabs contain something that the seller hasn't seen. */
export function useSaleNews() {
  const types = saleCentres.flatMap(({ tabs }) => tabs.flatMap(({ notice }) => notice ?? [])).join(',')
  const counts = useResource(() => call('GET', fabulous_auditCount, { types }), [])
  const hasNews = ({ notice }: { notice?: number }) =>
    notice !== undefined && Number(counts.data?.find(({ type }) => type === notice)?.seeCount) > 0

  return {
    ofCentres: () => saleCentres.map(({ tabs }) => tabs.some(hasNews)),
    ofTabs: (centre: number) => saleCentres[centre]!.tabs.map(hasNews),
    /** Marks a tab as seen and reloads the counts of all tabs. */
    async markSeen(centre: number, tab: number) {
      const { notice } = saleCentres[centre]!.tabs[tab]!
      if (notice !== undefined) await call('POST', fabulous_auditUpdateIsSee, { types: [notice] })
      await counts.load()
    },
  }
}
