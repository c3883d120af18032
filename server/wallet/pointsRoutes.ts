import { points_log, points_rules, points_total } from '../../src/types/endpoints'
import { type PointsLedgerEntry, PointsSource } from '../../src/types/points'
import type { Endpoints } from '../endpoints'
import { timeText } from '../time'
import type { MovementWithBalance } from './ledger'
import { pointsRules } from './pointsRules'

/** Reasons for movements that don't specify their `source`, by kind of movement. */
const defaultSources: Record<string, PointsSource> = {
  purchase: PointsSource.goods,
  refund: PointsSource.goodsReturned,
}

function toPointsLogResponse(movement: MovementWithBalance): PointsLedgerEntry {
  const { kind, source, title, change, time, balance } = movement
  return {
    source: source ?? defaultSources[kind] ?? PointsSource.order,
    note: title,
    noteRemarks: title,
    createDate: timeText(time),
    integralChange: change,
    integralAfter: balance,
  }
}

export function pointsRoutes({ get }: Endpoints) {
  get(points_total, (request) => ({ userIntegral: request.world.ledger.balance('points', request.requireUser().id) }))
  get(points_log, (request) => {
    const entries = request.world.ledger.history('points', request.requireUser().id).map(toPointsLogResponse)
    /** For example "2026-03". */
    const month = request.text('dataTime')
    return request.paginate(entries.filter(({ createDate }) => createDate.startsWith(month)))
  })
  get(points_rules, () => pointsRules)
}
