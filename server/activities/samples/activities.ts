import { ActivityType } from '../../../src/types/cart'
import { Dice } from '../../dice'
import type { World } from '../../world'
import type { Activity } from '../activities'

const { flashSale, newCustomer, communityGroup } = ActivityType

const MINUTE_MS = 60_000
const HOUR_MS = 60 * MINUTE_MS
const DAY_MS = 24 * HOUR_MS

type Schedule = Pick<Activity, 'startsAt' | 'durationMs' | 'intervalMs'>
/** In whole seconds, like the times in responses. */
const now = Math.floor(Date.now() / 1000) * 1000
const createSchedule = (startsInMs: number, durationMs: number, intervalMs?: number): Schedule => ({
  startsAt: now + startsInMs,
  durationMs,
  intervalMs,
})
const msUntilHour = (hour: number) => new Date(now).setHours(hour, 0, 0, 0) - now

/**
 * Schedules for every state that pages distinguish. All but `over` recur, so that each state still exists days after
 * the server's start.
 */
export const schedules = {
  /** Always running. `addActivities` sets the duration; the next round starts when one ends. */
  running: createSchedule(-2 * HOUR_MS, 30 * DAY_MS, 30 * DAY_MS),
  /** Starts every five minutes, so that a start can be observed. */
  starting: createSchedule(2 * MINUTE_MS, 3 * MINUTE_MS, 5 * MINUTE_MS),
  ending: createSchedule(-MINUTE_MS, 5 * MINUTE_MS, 5 * MINUTE_MS),
  over: createSchedule(-2 * DAY_MS, DAY_MS),
  /** Starts at 20:00 in `days` days, and again every five days. */
  evening: (days: number) => createSchedule(days * DAY_MS + msUntilHour(20), 3 * HOUR_MS, 5 * DAY_MS),
}

interface SampleActivity extends Partial<Omit<Activity, 'productId'>> {
  productId: number
  /** Price in yuan; defaults to a random discount. */
  priceInYuan?: number
  schedule: Schedule
}

/** Adds activities with consecutive ids from `firstId`. Missing fields are derived from the product. */
export function addActivities(
  { activities, products }: Pick<World, 'activities' | 'products'>,
  type: ActivityType,
  firstId: number,
  samples: SampleActivity[],
) {
  for (const [index, { productId, priceInYuan, schedule, ...fields }] of samples.entries()) {
    const dice = new Dice(`activity ${type} ${productId} ${index}`)
    const sku = products.get(productId).skus.find(({ stock }) => stock > 0)!
    const initialSoldCount = dice.integer(0, sku.stock)
    const durationMs = dice.integer(5, 24 * 6) * HOUR_MS + dice.integer(0, HOUR_MS / 1000) * 1000
    activities.put(firstId + index, {
      type,
      actId: type * 100 + index,
      productId,
      skuId: sku.id,
      price: priceInYuan
        ? Math.round(priceInYuan * 100)
        : Math.round((sku.price * dice.integer(55, 80)) / 10_000) * 100,
      quantity: initialSoldCount + sku.stock,
      initialSoldCount,
      initialParticipantCount: initialSoldCount + dice.integer(3, 240),
      initialReminderCount: dice.integer(0, 140),
      ...schedule,
      ...(schedule === schedules.running && { durationMs, intervalMs: durationMs }),
      ...fields,
    })
  }
}

const { running, starting, ending, over, evening } = schedules
export const soldOut = { quantity: 40, initialSoldCount: 40 }
export const withoutParticipants = { initialSoldCount: 0, initialParticipantCount: 0, initialReminderCount: 0 }

/** Number of flash sales running at the same time. */
const RUNNING_COUNT = 30

/** The second activity's price exceeds the member price, to show that the activity's price applies nevertheless. */
const flashSales: SampleActivity[] = [
  { productId: 6, priceInYuan: 168, schedule: running, maxBuy: 2 },
  { productId: 2, priceInYuan: 299, schedule: running },
  {
    productId: 51,
    priceInYuan: 99,
    schedule: starting,
    quantity: 20,
    ...withoutParticipants,
    initialReminderCount: 36,
  },
  { productId: 3, priceInYuan: 198, schedule: ending },
  { productId: 1, priceInYuan: 228, schedule: running, ...soldOut },
  { productId: 53, priceInYuan: 19.9, schedule: running, quantity: 12, ...withoutParticipants },
  { productId: 10, priceInYuan: 158, schedule: over },
  ...[1, 2, 3, 4].flatMap((days) => [
    {
      productId: 52,
      priceInYuan: 49,
      schedule: evening(days),
      ...withoutParticipants,
      initialReminderCount: 40 - 7 * days,
    },
    { productId: 56, priceInYuan: 359, schedule: evening(days), ...withoutParticipants },
  ]),
]

export function addSampleActivities(world: World) {
  const merchandise = world.products.all().filter(({ id, skus }) => id > 1_000_000 && skus[0]!.stock > 5)
  const others = merchandise.slice(0, RUNNING_COUNT - 5).map(({ id }) => ({ productId: id, schedule: running }))
  addActivities(world, flashSale, 201, [...flashSales, ...others])
  addActivities(world, newCustomer, 401, [
    { productId: 53, priceInYuan: 9.9, schedule: running, maxBuy: 1 },
    { productId: 5, priceInYuan: 66, schedule: running, maxBuy: 1 },
    { productId: 6, priceInYuan: 99, schedule: starting, ...withoutParticipants, maxBuy: 1 },
    { productId: 52, priceInYuan: 29, schedule: ending, maxBuy: 2 },
    { productId: 3, priceInYuan: 158, schedule: running, ...soldOut },
    { productId: 56, priceInYuan: 299, schedule: over },
  ])
  addActivities(world, communityGroup, 101, [
    { productId: 4, priceInYuan: 69, schedule: running },
    { productId: 51, priceInYuan: 118, schedule: running, maxBuy: 3 },
    { productId: 1, priceInYuan: 218, schedule: starting, ...withoutParticipants, initialReminderCount: 12 },
    { productId: 53, priceInYuan: 29.9, schedule: ending },
    { productId: 54, priceInYuan: 1080, schedule: evening(1), ...withoutParticipants, initialReminderCount: 5 },
    { productId: 8, priceInYuan: 199, schedule: running, ...soldOut },
    { productId: 3, priceInYuan: 189, schedule: over },
    // Enough to fill more than one page.
    ...merchandise.slice(-8).map(({ id }) => ({ productId: id, schedule: running })),
  ])
}
