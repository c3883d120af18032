/** Program codes: QR-like images that open a page of the companion mini program when scanned. */
import { call } from '@/kit/http'
import type { Id } from '@/types/account'
import { program_code } from '@/types/endpoints'

/** Parameters that a code passes to its page. */
type ProgramCodeScene = Partial<
  Record<'id' | 'acid' | 'merchantId' | 'shopId' | 'userId' | 'purpose' | 'pickupCode', Id>
>

const goods: (keyof ProgramCodeScene)[] = ['id', 'merchantId', 'shopId']
const activity: (keyof ProgramCodeScene)[] = ['id', 'acid', 'merchantId', 'shopId']
/** Parameters of each page, in order: a code contains only their values, joined by "_". */
const orders = {
  'product/detail/detail': goods,
  'integralshop/detail/detail': goods,
  'activity/seckillDetails/seckillDetails': activity,
  'activity/newbornDetails/newbornDetails': activity,
  'activity/bargain/detail/detail': activity,
  'activity/group/detail/detail': activity,
  'product/groupDetail/groupDetail': activity,
  'pages/authorize/authorize': ['userId', 'purpose'],
  'pages/liveMiddle/liveMiddle': ['id'],
  'pages/web/web': ['pickupCode'],
} satisfies Record<string, (keyof ProgramCodeScene)[]>
export type CodeRoute = keyof typeof orders

export function readScene(page: CodeRoute, text: string): ProgramCodeScene {
  const values = text.split('_')
  return Object.fromEntries(orders[page].map((name, at) => [name, values[at]]))
}

/** Requests a code that opens a page. The response is the URL of its image. */
export function fetchProgramCode(page: CodeRoute, scene: ProgramCodeScene) {
  const values = orders[page].map((name) => scene[name]).filter(Boolean)
  return call('GET', program_code, { page, scene: values.join('_') })
}
