import { afterEach, expect, test, vi } from 'vitest'
import { points_log } from '@/types/endpoints'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'

afterEach(() => vi.useRealTimers())

test('in January, also requests the changes of last December; a change of 0 has a plus sign only in the current month', async () => {
  const connection = connect()
  signInUser()
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2027, 0, 5) })
  const change = (integralChange: number) => ({ source: 1, note: '签到', noteRemarks: '-', integralChange })
  connection.network.responses[points_log] = [change(0), change(20), change(-5)]
  const { app } = await openAppWith(connection, 'integralshop/integralDetailed/index')
  expect(connection.requestsTo(points_log).map(({ fields }) => fields.dataTime)).toEqual(['2027-01', '2026-12'])
  expect(app.findAll('.ledger .yen').map((it) => it.text())).toEqual(['+0', '+20', '-5', '0', '+20', '-5'])
})
