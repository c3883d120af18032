import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { fabulous_auditCount, fabulous_auditUpdateIsSee } from '@/types/endpoints'
import { noticeOfTab, saleCentres } from './saleCentres'

/** Which centres and tabs hold something that the seller hasn't seen. */
export function useSaleNews() {
  const types = noticeOfTab.flatMap((tabs) => Object.values(tabs)).join(',')
  const counts = useAnswer(() => call('GET', fabulous_auditCount, { types }), [])
  const hasNews = (type?: number) => Boolean(type) && Number(counts.data?.find((it) => it.type === type)?.seeCount) > 0

  return {
    ofCentres: () => noticeOfTab.map((tabs) => Object.values(tabs).some(hasNews)),
    ofTabs: (centre: number) => saleCentres[centre]!.tabs.map((_, tab) => hasNews(noticeOfTab[centre]![tab])),
    /** Whoever looks at a tab has seen what is there; the others may have got something new. */
    async see(centre: number, tab: number) {
      const type = noticeOfTab[centre]![tab]
      if (type) await call('POST', fabulous_auditUpdateIsSee, { types: [type] })
      await counts.load()
    },
  }
}
