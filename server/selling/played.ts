import type { World } from '../world'

/** What sellers and the staff of stores do for a buyer. */
export type Step = 'answer an offer' | 'ship' | 'decide a refund' | 'hand over'
export type Whose = { supplier: number } | { store: number }

/** The steps for which the app has a page by now. */
const STEPS_WITH_PAGE: Step[] = ['answer an offer']

/** Whether somebody who can sign in sells as that supplier, staffs that store or runs it as a small shop. */
const isSomebodys = ({ accounts }: World, whose: Whose) =>
  accounts
    .reachable()
    .some(({ supplierId, listMerchant = [], listShopBase = [] }) =>
      'store' in whose
        ? [...listMerchant, ...listShopBase].some(({ id }) => id === whose.store)
        : supplierId === whose.supplier,
    )

/**
 * Whether the stand-in server plays a supplier or a store and takes the step by itself after a few seconds. Otherwise it
 * waits for the person who can sign in there.
 */
export const isPlayed = (world: World, step: Step, whose: Whose) =>
  !STEPS_WITH_PAGE.includes(step) || !isSomebodys(world, whose)
