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
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import type { Row } from '../table'
import {
  type Activity,
  hasEnded,
  hasStarted,
  isNewCustomer,
  isListedOnDay,
  orderedQuantity,
  currentRound,
} from './activities'
import { toActivityResponse, ACTIVITY_REMINDER } from './activityResponses'
import { findOpenActivityRecords, toActivityRecordResponse } from './activityRecordResponses'

/** Value of `moneySort` that sorts by ascending price. */
const ASCENDING = 2

/** Returns running and upcoming activities in the requested order; by default, in that of the operator. */
function filterActivities(request: ApiRequest): Row<Activity>[] {
  const { activities, stores, orders } = request.world
  const requestedStoreId = request.number('merchantId') || stores.platformDefault().id
  const day = request.number('dayType')
  const filtered = activities
    .all()
    .filter(({ type }) => type === request.number('type'))
    .filter(({ storeId }) => storeId === undefined || storeId === requestedStoreId)
    .filter((it) => !hasEnded(currentRound(it)) && (!day || isListedOnDay(it, day)))
  const priceOrder = request.number('moneySort')
  if (priceOrder) filtered.sort((a, b) => (a.price - b.price) * (priceOrder === ASCENDING ? 1 : -1))
  if (request.number('stockSort')) filtered.sort((a, b) => orderedQuantity(orders, b) - orderedQuantity(orders, a))
  return filtered
}

const listActivities = (request: ApiRequest): ActivityProduct[] =>
  request.paginate(filterActivities(request)).map((it) => toActivityResponse(request, it))

function getDetail(request: ApiRequest) {
  const activity = request.world.activities.find(request.number('id'))
  return activity ? toActivityResponse(request, activity) : NO_ACTIVITY
}

function getDetailWithActivityRecords(request: ApiRequest) {
  const activity = request.world.activities.find(request.number('id'))
  if (!activity) return NO_ACTIVITY
  const activityRecords = findOpenActivityRecords(request, activity)
  return {
    ...toActivityResponse(request, activity),
    activityPurchaseRecordListDTO: activityRecords.map((it) => toActivityRecordResponse(request, it)),
  }
}

export function activityRoutes({ get, post }: Endpoints) {
  get(activity_list, listActivities)
  get(activity_list_new, (request) => ({ list: listActivities(request) }))
  get(activity_detail, getDetail)
  get(activity_detail_new, getDetailWithActivityRecords)

  post(activity_remind, (request) => {
    const { activities, marks } = request.world
    const activity = activities.get(request.number('activityId'))
    if (hasStarted(currentRound(activity))) throw new ApiError('活动已经开始，无需预约')
    marks.add(ACTIVITY_REMINDER, activity.id, request.requireUser().id)
    return null
  })
  get(activity_reminders, (request) => {
    const { activities, marks } = request.world
    const activitiesWithReminder = marks
      .markedBy(ACTIVITY_REMINDER, request.requireUser().id)
      .flatMap((id) => activities.find(id) ?? [])
    return request.paginate(activitiesWithReminder).map((it) => toActivityResponse(request, it))
  })
  post(activity_remind_cancel, (request) => {
    const { activities, marks } = request.world
    const { id } = activities.get(request.number('id'))
    marks.remove(ACTIVITY_REMINDER, id, request.requireUser().id)
    return null
  })
  post(order_is_new, (request) => (isNewCustomer(request.world.orders, request.requireUser().id) ? 'true' : 'false'))
}
