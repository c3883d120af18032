import { PurchaseRequestState } from '../../../src/types/purchaseRequests'
import type { PurchaseRequests } from '../purchaseRequests'

const { sent, toPay, completed, refused, answered, cancelled } = PurchaseRequestState
const remarks = '已找到一张 NM 品相的，含国际运费'

/** One request in each state. */
const samples = [
  { versionId: 201, state: completed, idealPrice: 380_00, fee: 30_00, remarks, seenNoticeType: 24 },
  { versionId: 202, state: cancelled, idealPrice: 150_00, fee: 12_00, remarks },
  {
    versionId: 301,
    state: refused,
    idealPrice: 90_00,
    fee: 10_00,
    remarks: '该价格很难找到，可以适当提高',
    seenNoticeType: 22,
  },
  { versionId: 302, state: answered, idealPrice: 420_00, fee: 33_60, remarks },
  { versionId: 401, state: toPay, idealPrice: 260_00, fee: 20_80, remarks, seenNoticeType: 23 },
  { versionId: 402, state: sent, idealPrice: 199_00 },
]

export function addSampleRequests(requests: PurchaseRequests, userId: number) {
  for (const sample of samples)
    requests.add({
      ...sample,
      userId,
      quantity: 1,
      guestBook: sample.versionId === 301 ? '' : '带侧标的优先',
      name: '唱片散步者',
      phone: '13800000001',
      address: '上海市静安区示例路120弄6号502室',
    })
}
