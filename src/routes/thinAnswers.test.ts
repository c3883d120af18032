import { config, flushPromises } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { connect, show, signedIn } from '../../tests/support/app'
import type { Query } from '../kit/pages'

/** What opens a page with something to show on it; others need no parameters. */
const parameters: Record<string, Query> = {
  'library/artistDetail/index': { id: 501 },
  'library/detail/index': { id: 1 },
  'library/evaluate/index': { id: 1, bindType: 6 },
  'library/rankList/index': { id: 8 },
  'library/rateList/index': { id: 1, bindType: 6 },
  'library/sumup/index': { id: 8 },
  'library/version/index': { id: 201 },
  'library/versionList/index': { id: 1 },
  'mine/comments/comments': { id: 20001823 },
  'mine/commentsDet/index': { id: 20001821 },
  'mine/deliverExtend/deliverExtend': { orderId: 20001814 },
  'mine/editAddress/editAddress': { id: 1 },
  'mine/logistics/logistics': { id: 2000181401 },
  'mine/orderDet/orderDet': { id: 20001814 },
  'mine/page/page': { isXieyi: 1 },
  'mine/refund/applyRefund/applyRefund': { id: 20001814, isrefund: 2 },
  'mine/refund/express/express': { id: 2000183801 },
  'mine/refund/refundDetails/refundDetails': { id: 2000183801, isrefund: 2 },
  'mine/refund/refundType/refundType': { id: 20001814 },
  'myPost/release/index': { id: 1, isUpdateEdit: true },
  'office/comments/comments': { commentId: 2 },
  'office/detail/detail': { contentId: 51 },
  'pages/nearbyDetails/nearbyDetails': { id: 1 },
  'product/reviews/index': { sellerId: 301 },
  'product/detail/detail': { id: 51 },
  'product/subOrder/subOrder': { ids: '28,29', orderType: 1 },
}
const pages = Object.keys(import.meta.glob(['./**/*.vue', '!**/parts/**'])).map((it) => it.slice(2, -4))

/** What a server may leave out. */
const kinds: Record<string, (value: unknown) => boolean> = {
  lists: Array.isArray,
  records: (value) => typeof value === 'object' && !Array.isArray(value),
  texts: (value) => typeof value === 'string',
  numbers: (value) => typeof value === 'number',
}
function thin(value: unknown, isLeftOut: (value: unknown) => boolean): unknown {
  if (Array.isArray(value)) return value.map((it) => thin(it, isLeftOut))
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, it]) => [name, isLeftOut(it) ? null : thin(it, isLeftOut)]),
  )
}

afterEach(() => {
  config.global.config = {}
})

test.each([...Object.keys(kinds), 'data'])(
  'every page bears answers without %s',
  async (kind) => {
    const faults: string[] = []
    let page = ''
    const note = (fault: unknown) =>
      void faults.push(
        `${page}: ${fault instanceof Error ? fault.stack?.split('\n').slice(0, 3).join(' ') : String(fault)}`,
      )
    vi.spyOn(console, 'error').mockImplementation(note)
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    config.global.config = { errorHandler: note }
    const line = connect()
    const ask = fetch
    vi.stubGlobal('fetch', async (...words: Parameters<typeof fetch>) => {
      const answer = await ask(...words)
      if (!answer.headers.get('content-type')?.includes('json')) return answer
      const envelope = (await answer.json()) as { data: unknown }
      const isToken = String(words[0]).includes('access_token')
      const isLeftOut = kinds[kind]
      const data = isToken ? envelope.data : isLeftOut ? thin(envelope.data, isLeftOut) : null
      return Response.json({ ...envelope, data })
    })
    for (page of pages) {
      signedIn()
      const opened = await show(line, page, parameters[page])
      await flushPromises()
      if (opened.app.find('.page:not(.covered) :is(.bone, .bones)').exists()) note('waits for ever')
      opened.app.unmount()
    }
    expect([...new Set(faults)]).toEqual([])
  },
  180_000,
)
