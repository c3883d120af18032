/** Program codes: pictures that open a page of the companion mini program when somebody scans them. */
import { call } from '@/kit/http'
import type { Id } from '@/types/account'
import { program_code } from '@/types/endpoints'

/** What a code says to the page that it opens. */
type ProgramCodeScene = Partial<
  Record<'id' | 'acid' | 'merchantId' | 'shopId' | 'userId' | 'purpose' | 'pickupCode', Id>
>

const goods: (keyof ProgramCodeScene)[] = ['id', 'merchantId', 'shopId']
const activity: (keyof ProgramCodeScene)[] = ['id', 'acid', 'merchantId', 'shopId']
/** A code carries bare values, joined by "_". Their order depends on the page. */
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
/** The pages that a code can open. */
export type CodeRoute = keyof typeof orders

export function readScene(page: CodeRoute, text: string): ProgramCodeScene {
  const values = text.split('_')
  return Object.fromEntries(orders[page].map((name, at) => [name, values[at]]))
}

/** Asks for a code that opens a page: the address of its picture. */
export function askProgramCode(page: CodeRoute, scene: ProgramCodeScene) {
  const values = orders[page].map((name) => scene[name]).filter(Boolean)
  return call('GET', program_code, { page, scene: values.join('_') })
}
