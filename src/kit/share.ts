import type { ShareChannel } from '@/types/payment'
import { pathTo, usePage, type CreateShareCard, type Page } from './pages'
import { phone } from './phone/services'
import { companionProgram } from './settings'

/** Shows a share button in the page's navigation bar. `createCard` runs when the user shares the page. */
export function onShare(createCard: CreateShareCard) {
  usePage().page.createShareCard = createCard
}

/**
 * Shares a page through the phone's share sheet or, with `chosenChannel`, directly to that channel. Does nothing if the
 * page can't be shared.
 */
export function sharePage(
  { createShareCard, route: pageRoute }: Pick<Page, 'createShareCard' | 'route'>,
  chosenChannel?: ShareChannel,
) {
  if (!createShareCard) return
  void phone.share((channel) => {
    const { route = pageRoute, query, ...card } = createShareCard(channel)
    return { ...card, program: { ...companionProgram, path: pathTo(route, query) } }
  }, chosenChannel)
}
