import { points_log, points_rules, points_total } from '../../src/types/endpoints'
import { type PointsLedgerEntry, PointsSource } from '../../src/types/points'
import type { Endpoints } from '../answer'
import { timeText } from '../time'
import type { Ledger } from './ledger'
import { pointsRules } from './pointsRules'

const sources: Record<string, PointsSource> = {
  purchase: PointsSource.goods,
  returned: PointsSource.goodsReturned,
}

function logRow({ kind, source, title, change, time, balance }: ReturnType<Ledger['history']>[0]): PointsLedgerEntry {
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
  get(points_total, (asked) => ({ userIntegral: asked.world.ledger.balance('points', asked.signedIn().id) }))
  get(points_log, (asked) => {
    const changes = asked.world.ledger.history('points', asked.signedIn().id).map(logRow)
    return asked.page(changes.filter(({ createDate }) => createDate.startsWith(asked.text('dataTime'))))
  })
  get(points_rules, () => pointsRules)
}
