import { ask } from '@/kit/dialogs'
import { call, type Method, type Outcome } from '@/kit/http'
import { loadIng, msg } from '@/kit/notices'
import { openPage, type Query } from '@/kit/pages'
import type { Endpoint } from '@/types/endpoint'

interface LookUp {
  label: string
  route: string
  query?: Query
}
/** Tells the user, on whichever page they are, and leads them to where they can see more. */
export async function tell(content: string, { label, route, query }: LookUp) {
  if (await ask({ title: '提示', content, cancelText: '知道了', confirmText: label })) openPage(route, query)
}

/** What happens when nobody knows whether the server has done it. */
export interface Doubt {
  /** The same matter has the same key, from whichever page it is sent. */
  key: string
  text: string
  /** Where the user can see whether it has been done. */
  lookUp: LookUp
}

const underWay = new Set<string>()

/** While a matter is on its way it isn't sent again, from whichever page. */
async function alone<Answer>(matter: string, send: () => Promise<Outcome<Answer>>): Promise<Outcome<Answer>> {
  const obstacle = underWay.has(matter) ? '正在提交，请稍候' : navigator.onLine ? undefined : '网络异常，请稍后重试'
  if (obstacle) {
    msg(obstacle)
    return { ok: false, why: 'refused' }
  }
  underWay.add(matter)
  try {
    return await send()
  } finally {
    underWay.delete(matter)
  }
}

/**
 * Sends what must not be done twice: an order. Without an answer the user is told, wherever they are by then,
 * and led to where they can see whether it has been done.
 */
export async function sendOnce<Answer, Sent extends object>(
  path: Endpoint<Answer, Sent>,
  fields: Sent,
  { key, text, lookUp }: Doubt,
): Promise<Outcome<Answer>> {
  const answer = await alone(path + key, () => call('POST', path, fields, true))
  if (!answer.ok && answer.why === 'no-answer') void tell(text, lookUp)
  return answer
}

/** Matters without an answer, until the server gives one. */
const lost = new Set<string>()

/**
 * The same for a form of which the server can be asked whether it has arrived (yes, no, or nobody knows). It is asked when
 * an answer gets lost, and before the form goes out again. So the page leaves everything as it is, and whoever reads that the
 * line is bad just taps again. What has arrived after all counts as answered, without data.
 */
export function sendForm<Answer, Sent extends object>(
  path: Endpoint<Answer, Sent>,
  fields: Sent,
  key: string,
  hasArrived: () => Promise<boolean | undefined>,
  { method = 'POST', title }: { method?: Method; title?: string } = {},
): Promise<Outcome<Answer>> {
  const matter = path + key
  return alone(matter, async () => {
    let arrived = lost.has(matter) ? await hasArrived() : false
    if (arrived === false) {
      const hide = loadIng(title)
      const answer = await call(method, path, fields)
      hide()
      if (answer.ok || answer.why !== 'no-answer') {
        lost.delete(matter)
        return answer
      }
      lost.add(matter)
      arrived = await hasArrived()
    }
    if (arrived) {
      lost.delete(matter)
      return { ok: true, data: undefined }
    }
    msg(arrived === false ? '网络异常，请稍后重试' : '网络异常，暂时无法确认是否已提交，请稍后重试')
    return { ok: false, why: 'no-answer', told: true }
  })
}
