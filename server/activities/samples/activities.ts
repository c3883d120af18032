import { ActivityType } from '../../../src/types/cart'
import { Dice } from '../../dice'
import type { World } from '../../world'
import type { Activity } from '../activities'

const { flashSale, newCustomer, communityGroup } = ActivityType

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

type Times = Pick<Activity, 'startsAt' | 'durationMs' | 'intervalMs'>
/** In whole seconds, like the times in responses. */
const now = Math.floor(Date.now() / 1000) * 1000
const at = (from: number, durationMs: number, intervalMs?: number): Times => ({
  startsAt: now + from,
  durationMs,
  intervalMs,
})
const today = (hour: number) => new Date(now).setHours(hour, 0, 0, 0) - now

/**
 * Schedules for every state that pages distinguish. They recur, so that each state still exists days after the start.
 */
export const times = {
  /** Always running. `addActivities` sets the duration; the next round starts when one ends. */
  running: at(-2 * HOUR, 30 * DAY, 30 * DAY),
  /** Starts every five minutes, so that a start can be observed. */
  starting: at(2 * MINUTE, 3 * MINUTE, 5 * MINUTE),
  ending: at(-MINUTE, 5 * MINUTE, 5 * MINUTE),
  over: at(-2 * DAY, DAY),
  /** Starts at 20:00 in `days` days, and again every five days. */
  evening: (days: number) => at(days * DAY + today(20), 3 * HOUR, 5 * DAY),
}

interface SampleActivity extends Partial<Omit<Activity, 'productId'>> {
  goods: number
  /** Price in yuan; defaults to a random discount. */
  yuan?: number
  times: Times
}

/** Adds activities with consecutive ids from `firstId`. Missing fields are derived from the product. */
export function addActivities(
  { activities, products }: Pick<World, 'activities' | 'products'>,
  type: ActivityType,
  firstId: number,
  samples: SampleActivity[],
) {
  for (const [index, { goods, yuan, times: span, ...fields }] of samples.entries()) {
    const dice = new Dice(`activity ${type} ${goods} ${index}`)
    const sku = products.get(goods).skus.find(({ stock }) => stock > 0)!
    const initialSoldCount = dice.integer(0, sku.stock)
    const durationMs = dice.integer(5, 24 * 6) * HOUR + dice.integer(0, HOUR / 1000) * 1000
    activities.put(firstId + index, {
      type,
      actId: type * 100 + index,
      productId: goods,
      skuId: sku.id,
      price: yuan ? Math.round(yuan * 100) : Math.round((sku.price * dice.integer(55, 80)) / 10_000) * 100,
      quantity: initialSoldCount + sku.stock,
      initialSoldCount,
      initialParticipantCount: initialSoldCount + dice.integer(3, 240),
      initialReminderCount: dice.integer(0, 140),
      ...span,
      ...(span === times.running && { durationMs, intervalMs: durationMs }),
      ...fields,
    })
  }
}

const { running, starting, ending, over, evening } = times
export const soldOut = { quantity: 40, initialSoldCount: 40 }
export const notStarted = { initialSoldCount: 0, initialParticipantCount: 0, initialReminderCount: 0 }

/** Number of flash sales running at the same time. */
const AT_ONCE = 30

/** The second one costs more than the member price, to show that the sale price applies nevertheless. */
const flashSales: SampleActivity[] = [
  { goods: 6, yuan: 168, times: running, maxBuy: 2 },
  { goods: 2, yuan: 299, times: running },
  { goods: 51, yuan: 99, times: starting, quantity: 20, ...notStarted, initialReminderCount: 36 },
  { goods: 3, yuan: 198, times: ending },
  { goods: 1, yuan: 228, times: running, ...soldOut },
  { goods: 53, yuan: 19.9, times: running, quantity: 12, ...notStarted },
  { goods: 10, yuan: 158, times: over },
  ...[1, 2, 3, 4].flatMap((days) => [
    { goods: 52, yuan: 49, times: evening(days), ...notStarted, initialReminderCount: 40 - 7 * days },
    { goods: 56, yuan: 359, times: evening(days), ...notStarted },
  ]),
]

export function addSampleActivities(world: World) {
  const merchandise = world.products.all().filter(({ id, skus }) => id > 1_000_000 && skus[0]!.stock > 5)
  const others = merchandise.slice(0, AT_ONCE - 5).map(({ id }) => ({ goods: id, times: running }))
  addActivities(world, flashSale, 201, [...flashSales, ...others])
  addActivities(world, newCustomer, 401, [
    { goods: 53, yuan: 9.9, times: running, maxBuy: 1 },
    { goods: 5, yuan: 66, times: running, maxBuy: 1 },
    { goods: 6, yuan: 99, times: starting, ...notStarted, maxBuy: 1 },
    { goods: 52, yuan: 29, times: ending, maxBuy: 2 },
    { goods: 3, yuan: 158, times: running, ...soldOut },
    { goods: 56, yuan: 299, times: over },
  ])
  addActivities(world, communityGroup, 101, [
    { goods: 4, yuan: 69, times: running },
    { goods: 51, yuan: 118, times: running, maxBuy: 3 },
    { goods: 1, yuan: 218, times: starting, ...notStarted, initialReminderCount: 12 },
    { goods: 53, yuan: 29.9, times: ending },
    { goods: 54, yuan: 1080, times: evening(1), ...notStarted, initialReminderCount: 5 },
    { goods: 8, yuan: 199, times: running, ...soldOut },
    { goods: 3, yuan: 189, times: over },
    // Enough to fill more than one page.
    ...merchandise.slice(-8).map(({ id }) => ({ goods: id, times: running })),
  ])
}
