import { points_log, points_rules, points_total } from '../../src/types/endpoints'
import { type PointsLedgerEntry, PointsSource } from '../../src/types/points'
import type { Endpoints } from '../endpoints'
import { timeText } from '../time'
import type { Ledger } from './ledger'
import { pointsRules } from './pointsRules'

const sources: Record<string, PointsSource> = {
  purchase: PointsSource.goods,
  refund: PointsSource.goodsReturned,
}

function toPointsLogResponse({
  kind,
  source,
  title,
  change,
  time,
  balance,
}: ReturnType<Ledger['history']>[0]): PointsLedgerEntry {
  return {
    source: source ?? sources[kind] ?? PointsSource.order,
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
    const changes = request.world.ledger.history('points', request.requireUser().id).map(toPointsLogResponse)
    return request.paginate(changes.filter(({ createDate }) => createDate.startsWith(request.text('dataTime'))))
  })
  get(points_rules, () => pointsRules)
}
