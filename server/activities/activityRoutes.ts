import { type ActivityProduct, NO_ACTIVITY } from '../../src/types/activities'
import {
  activity_detail,
  activity_detail_new,
  activity_list,
  activity_list_new,
  activity_remind,
  activity_remind_cancel,
  activity_reminders,
  order_is_new,
} from '../../src/types/endpoints'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import type { Row } from '../table'
import { type Activity, hasEnded, hasStarted, isNewCustomer, isOn, soldOf, spanOf } from './activities'
import { activityRow, REMINDED } from './activityRows'
import { openParties, partyRow } from './partyRows'

const UPWARD = 2

/** Running and upcoming activities, in the operator's order unless the request specifies another. */
function wanted(asked: Asked): Row<Activity>[] {
  const { activities, stores, orders } = asked.world
  const store = asked.number('merchantId') || stores.platformDefault().id
  const day = asked.number('dayType')
  const found = activities
    .all()
    .filter(({ type, storeId = store }) => type === asked.number('type') && storeId === store)
    .filter((it) => !hasEnded(spanOf(it)) && (!day || isOn(it, day)))
  const byPrice = asked.number('moneySort')
  if (byPrice) found.sort((a, b) => (a.price - b.price) * (byPrice === UPWARD ? 1 : -1))
  if (asked.number('stockSort')) found.sort((a, b) => soldOf(orders, b) - soldOf(orders, a))
  return found
}

const rows = (asked: Asked): ActivityProduct[] => asked.page(wanted(asked)).map((it) => activityRow(asked, it))

function detail(asked: Asked) {
  const activity = asked.world.activities.find(asked.number('id'))
  return activity ? activityRow(asked, activity) : NO_ACTIVITY
}

function detailNew(asked: Asked) {
  const activity = asked.world.activities.find(asked.number('id'))
  if (!activity) return NO_ACTIVITY
  const open = openParties(asked, activity)
  return { ...activityRow(asked, activity), activityPurchaseRecordListDTO: open.map((it) => partyRow(asked, it)) }
}

function activityOf(asked: Asked, field: string): number {
  const { id, ...activity } = asked.world.activities.get(asked.number(field))
  if (field === 'activityId' && hasStarted(spanOf(activity))) throw new Refusal('活动已经开始，无需预约')
  return id
}

export function activityRoutes({ get, post }: Endpoints) {
  get(activity_list, rows)
  get(activity_list_new, (asked) => ({ list: rows(asked) }))
  get(activity_detail, detail)
  get(activity_detail_new, detailNew)

  post(activity_remind, (asked) => {
    asked.world.marks.add(REMINDED, activityOf(asked, 'activityId'), asked.signedIn().id)
    return null
  })
  get(activity_reminders, (asked) => {
    const { activities, marks } = asked.world
    const reminded = marks.marked(REMINDED, asked.signedIn().id).flatMap((id) => activities.find(id) ?? [])
    return asked.page(reminded).map((it) => activityRow(asked, it))
  })
  post(activity_remind_cancel, (asked) => {
    asked.world.marks.remove(REMINDED, activityOf(asked, 'id'), asked.signedIn().id)
    return null
  })
  post(order_is_new, (asked) => (isNewCustomer(asked.world.orders, asked.signedIn().id) ? 'true' : 'false'))
}
