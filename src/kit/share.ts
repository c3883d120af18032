import { usePage, type Page, type Query } from './pages'
import { phone } from './phone/services'

/** What a page hands out when it is shared. */
export interface ShareCard {
  title: string
  /** Parameters of the shared link; the route is the page's own. */
  query: Query
  picture?: string
}

/** Lets the user share the page: its bar then offers it, and the card is made at that moment. */
export function onShare(card: () => ShareCard) {
  usePage().page.share = card
}

/** Asks the page for its card and hands it to the phone's share sheet. */
export function sharePage(page: Page) {
  const card = page.share?.()
  if (card) void phone.share({ ...card, route: page.route })
}
