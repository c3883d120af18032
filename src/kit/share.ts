import type { ShareChannel } from '@/types/payment'
import { pathTo, usePage, type GiveCard, type Page } from './pages'
import { phone } from './phone/services'
import { companion } from './settings'

/** Lets the user share the page: its bar then offers it, and the card is made at that moment. */
export function onShare(card: GiveCard) {
  usePage().page.share = card
}

/** Hands a page to the phone's share sheet, or to where the user wants it; it need not be open. */
export function sharePage({ share, route: ownRoute }: Pick<Page, 'share' | 'route'>, chosen?: ShareChannel) {
  if (!share) return
  void phone.share((channel) => {
    const { route = ownRoute, query, ...card } = share(channel)
    return { ...card, program: { ...companion, path: pathTo(route, query) } }
  }, chosen)
}
