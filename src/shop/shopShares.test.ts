import { expect, test } from 'vitest'
import { activePage } from '@/kit/pages'
import { setStorage } from '@/kit/storage'
import { browse_save, code_params, share_record } from '@/types/endpoints'
import { ShareChannel, ShareInfoType } from '@/types/payment'
import { fetchProgramCode, parseScene } from '@/utils/programCodes'
import { sharedStoreQuery } from '@/utils/share'
import { signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { showWidget } from '../../tests/support/widget'
import { onShopShare, recordVisit } from './shopShares'

const ROUTE = 'pages/about/about'
/** A flash sale with the ID 3 for the product 12. */
const subject = { type: ShareInfoType.flashSale, bindId: '3_12', pageQuery: { id: 12, acid: 3 } }

/** Page that shares a flash sale while the user is in a small shop. */
async function openShop(omitsStore = false) {
  const page = await showWidget({
    setup: () => (onShopShare(() => ({ ...subject, title: '限时秒杀', omitsStore })), () => null),
  })
  signInUser(undefined, { id: 7 })
  setStorage('MERCHANT', { id: 21, title: '门店', type: 1, isBusiness: true })
  setStorage('smallShop', { id: 22, title: '小店', type: 5, isBusiness: true })
  return page
}

test.each([
  ['a chat', ShareChannel.chat, false, 'isShare=true&userId=7&merchantId=21&shopId=22'],
  ['the timeline', ShareChannel.timeline, false, 'isShareTimeline=true&userId=7&merchantId=21&shopId=22'],
  ['the timeline with a link without store', ShareChannel.timeline, true, 'isShareTimeline=true&userId=7'],
])('reports to the server what the user shares to %s', async (_, channel, omitsStore, linkQuery) => {
  const { requestsTo, settled } = await openShop(omitsStore)
  expect(activePage.value!.createShareCard!(channel).title).toBe('限时秒杀')
  await settled()
  const ids = {
    uid: '7',
    merchantId: '21',
    shopId: '22',
    shareInfoType: String(ShareInfoType.flashSale),
    bindId: '3_12',
  }
  expect(requestsTo(share_record)[0]!.fields).toEqual({
    ...ids,
    type: String(channel),
    page: `/${ROUTE}?id=12&acid=3&${linkQuery}`,
  })
})

test.each([
  ['a link that was not shared', {}, '', {}],
  [
    'a link shared to a chat',
    { isShare: 'true', userId: '9', merchantId: '21' },
    '&isShare=true&userId=9',
    { shareType: String(ShareChannel.chat), uid: '9', merchantId: '21' },
  ],
  [
    'a link shared to the timeline',
    { isShareTimeline: 'true', userId: '9' },
    '&isShareTimeline=true&userId=9',
    { shareType: String(ShareChannel.timeline), uid: '9' },
  ],
])('reports to the server a visit through %s', async (_, link, sharedQuery, sharer) => {
  const { requestsTo, settled } = await openShop()
  recordVisit(ROUTE, subject, link)
  await settled()
  expect(requestsTo(browse_save)[0]!.fields).toEqual({
    type: String(ShareInfoType.flashSale),
    bindId: '3_12',
    page: `/${ROUTE}?id=12&acid=3${sharedQuery}`,
    ...sharer,
  })
})

test('a program code opens the page with the right product and store', async () => {
  const { server } = await openShop()
  const codeFields = { ...subject.pageQuery, ...sharedStoreQuery() }
  const response = await fetchProgramCode('activity/seckillDetails/seckillDetails', codeFields)
  const codeUrl = (response.ok && response.data) || ''
  expect(await (await server.request(codeUrl)).text()).toContain('<svg')
  const scene = codeUrl.match(/([\w-]+)\.svg$/)![1]
  const code = await callServer('GET', code_params, { scene })
  expect(parseScene('activity/seckillDetails/seckillDetails', code.scene)).toEqual({
    id: '12',
    acid: '3',
    merchantId: '21',
    shopId: '22',
  })
})
