/** Program codes: QR codes that open a page of the app. */
import { call } from '@/kit/http'
import type { Id } from '@/types/account'
import { program_code } from '@/types/endpoints'

/** Parameters of the page that a code opens. `acid`: id of an activity product; `purpose`: "isPromote" or absent. */
type ProgramCodeScene = Partial<
  Record<'id' | 'acid' | 'merchantId' | 'shopId' | 'userId' | 'purpose' | 'pickupCode', Id>
>

const PRODUCT_PARAMETERS: (keyof ProgramCodeScene)[] = ['id', 'merchantId', 'shopId']
const ACTIVITY_PARAMETERS: (keyof ProgramCodeScene)[] = ['id', 'acid', 'merchantId', 'shopId']
/** Parameters of each page, in the order in which a code contains their values. The names aren't part of the code. */
const parameterOrder = {
  'product/detail/detail': PRODUCT_PARAMETERS,
  'integralshop/detail/detail': PRODUCT_PARAMETERS,
  'activity/seckillDetails/seckillDetails': ACTIVITY_PARAMETERS,
  'activity/newbornDetails/newbornDetails': ACTIVITY_PARAMETERS,
  'activity/bargain/detail/detail': ACTIVITY_PARAMETERS,
  'activity/group/detail/detail': ACTIVITY_PARAMETERS,
  'product/groupDetail/groupDetail': ACTIVITY_PARAMETERS,
  'pages/authorize/authorize': ['userId', 'purpose'],
  'pages/liveMiddle/liveMiddle': ['id'],
  'pages/web/web': ['pickupCode'],
} satisfies Record<string, (keyof ProgramCodeScene)[]>
export type ProgramCodeRoute = keyof typeof parameterOrder

/** Parses the content of a scanned program code: parameter values, joined by "_". */
export function parseScene(page: ProgramCodeRoute, text: string): ProgramCodeScene {
  const values = text.split('_')
  return Object.fromEntries(parameterOrder[page].map((name, index) => [name, values[index]]))
}

/** Creates a program code that opens a page with these parameters. The response is the URL of its image. */
export function fetchProgramCode(page: ProgramCodeRoute, scene: ProgramCodeScene) {
  // Only the last parameters of a page may be missing: a gap would move the following values.
  const values = parameterOrder[page].map((name) => scene[name]).filter(Boolean)
  return call('GET', program_code, { page, scene: values.join('_') })
}
