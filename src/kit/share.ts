import type { ShareChannel } from '@/types/payment'
import { pathTo, usePage, type CreateShareCard, type Page } from './pages'
import { phone } from './phone/services'
import { companionProgram, publicSettings } from './settings'

/** Shows a share button in the navigation bar of the page. `createCard` runs each time the page is shared. */
export function onShare(createCard: CreateShareCard) {
  usePage().page.createShareCard = createCard
}

/** Shares a page to a channel that the user selects, or directly to `chosenChannel`. */
export function sharePage(
  { createShareCard, route: pageRoute }: Pick<Page, 'createShareCard' | 'route'>,
  chosenChannel?: ShareChannel,
) {
  if (!createShareCard) return
  void phone.share((channel) => {
    const { route = pageRoute, query, ...card } = createShareCard(channel)
    return {
      ...card,
      summary: card.title,
      program: { ...companionProgram, path: pathTo(route, query) },
      fallbackUrl: publicSettings.cardFallbackUrl,
    }
  }, chosenChannel)
}
