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
import { type Activity, hasEnded, hasStarted, isNewCustomer, isOnDay, soldQuantity, currentRound } from './activities'
import { toActivityResponse, ACTIVITY_REMINDER } from './activityResponses'
import { findOpenActivityRecords, toActivityRecordResponse } from './activityRecordResponses'

const ASCENDING = 2

/** Running and upcoming activities, in the operator's order unless the request specifies another. */
function filterActivities(request: ApiRequest): Row<Activity>[] {
  const { activities, stores, orders } = request.world
  const store = request.number('merchantId') || stores.platformDefault().id
  const day = request.number('dayType')
  const filtered = activities
    .all()
    .filter(({ type, storeId = store }) => type === request.number('type') && storeId === store)
    .filter((it) => !hasEnded(currentRound(it)) && (!day || isOnDay(it, day)))
  const byPrice = request.number('moneySort')
  if (byPrice) filtered.sort((a, b) => (a.price - b.price) * (byPrice === ASCENDING ? 1 : -1))
  if (request.number('stockSort')) filtered.sort((a, b) => soldQuantity(orders, b) - soldQuantity(orders, a))
  return filtered
}

const listActivities = (request: ApiRequest): ActivityProduct[] =>
  request.paginate(filterActivities(request)).map((it) => toActivityResponse(request, it))

function toDetailResponse(request: ApiRequest) {
  const activity = request.world.activities.find(request.number('id'))
  return activity ? toActivityResponse(request, activity) : NO_ACTIVITY
}

function toDetailWithActivityRecords(request: ApiRequest) {
  const activity = request.world.activities.find(request.number('id'))
  if (!activity) return NO_ACTIVITY
  const activityRecords = findOpenActivityRecords(request, activity)
  return {
    ...toActivityResponse(request, activity),
    activityPurchaseRecordListDTO: activityRecords.map((it) => toActivityRecordResponse(request, it)),
  }
}

function requestedActivityId(request: ApiRequest, field: string): number {
  const { id, ...activity } = request.world.activities.get(request.number(field))
  if (field === 'activityId' && hasStarted(currentRound(activity))) throw new ApiError('活动已经开始，无需预约')
  return id
}

export function activityRoutes({ get, post }: Endpoints) {
  get(activity_list, listActivities)
  get(activity_list_new, (request) => ({ list: listActivities(request) }))
  get(activity_detail, toDetailResponse)
  get(activity_detail_new, toDetailWithActivityRecords)

  post(activity_remind, (request) => {
    request.world.marks.add(ACTIVITY_REMINDER, requestedActivityId(request, 'activityId'), request.requireUser().id)
    return null
  })
  get(activity_reminders, (request) => {
    const { activities, marks } = request.world
    const reminded = marks
      .markedBy(ACTIVITY_REMINDER, request.requireUser().id)
      .flatMap((id) => activities.find(id) ?? [])
    return request.paginate(reminded).map((it) => toActivityResponse(request, it))
  })
  post(activity_remind_cancel, (request) => {
    request.world.marks.remove(ACTIVITY_REMINDER, requestedActivityId(request, 'id'), request.requireUser().id)
    return null
  })
  post(order_is_new, (request) => (isNewCustomer(request.world.orders, request.requireUser().id) ? 'true' : 'false'))
}
