import { RequestState } from '../../../src/types/purchaseRequests'
import type { PurchaseRequests } from '../purchaseRequests'

const { sent, toPay, done, refused, answered, cancelled } = RequestState
const remarks = '已找到一张 NM 品相的，含国际运费'

/** One request in each state. */
const samples = [
  { version: 201, state: done, idealPrice: 380_00, fee: 30_00, remarks, seen: 24 },
  { version: 202, state: cancelled, idealPrice: 150_00, fee: 12_00, remarks },
  { version: 301, state: refused, idealPrice: 90_00, fee: 10_00, remarks: '该价格很难找到，可以适当提高', seen: 22 },
  { version: 302, state: answered, idealPrice: 420_00, fee: 33_60, remarks },
  { version: 401, state: toPay, idealPrice: 260_00, fee: 20_80, remarks, seen: 23 },
  { version: 402, state: sent, idealPrice: 199_00 },
]

export function addSampleRequests(requests: PurchaseRequests, userId: number) {
  for (const sample of samples)
    requests.add({
      ...sample,
      userId,
      quantity: 1,
      guestBook: sample.version === 301 ? '' : '带侧标的优先',
      name: '唱片散步者',
      phone: '13800000001',
      address: '上海市静安区示例路120弄6号502室',
    })
}
