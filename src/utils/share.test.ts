import { beforeEach, expect, test } from 'vitest'
import { getStorage, setStorage } from '@/kit/storage'
import { encodeScene } from '../../server/operator/programCodeRoutes'
import { connect, signInUser } from '../../tests/support/app'
import { captureReferrer, orderReferrer } from './share'

const PREVIOUS_REFERRER = '5'
beforeEach(() => {
  connect()
  setStorage('pidCode', PREVIOUS_REFERRER)
})

const forPage = {}
const forTab = { keepsPreviousReferrer: true }
const forProduct = { acceptsTimeline: true }
const isShare = 'true'
const isShareTimeline = 'true'
/** Parameter of links that the live player creates. */
const custom_params = encodeURIComponent('{"isShare":true,"userId":8}')

test.each([
  ['a chat link', { isShare, userId: '7' }, forPage, '7'],
  ['a chat link shared by a signed-out user', { isShare }, forPage, ''],
  ['a chat link to a tab, shared by a signed-out user', { isShare }, forTab, PREVIOUS_REFERRER],
  ['a timeline link', { isShareTimeline, userId: '7' }, forPage, PREVIOUS_REFERRER],
  ['a timeline link to a product', { isShareTimeline, userId: '7' }, forProduct, '7'],
  ['a chat link with an invalid user id', { isShare, userId: '7&pid=8' }, forPage, ''],
  ['a link that was not shared', { userId: '7' }, forPage, PREVIOUS_REFERRER],
  ['a link from the live player', { custom_params }, forTab, '8'],
  ['a chat link that also has live player parameters', { custom_params, isShare, userId: '7' }, forTab, '7'],
  ['a malformed link from the live player', { custom_params: '%7B"userId"%' }, forTab, PREVIOUS_REFERRER],
  ['a program code created by user 9', { scene: encodeScene(9, '12_3') }, forPage, '9'],
  ["a program code that the server doesn't know", { scene: 'unknown' }, forPage, PREVIOUS_REFERRER],
])('stores the right referrer when the app is opened through %s', async (_, link, options, expectedReferrer) => {
  await captureReferrer(link, options)
  expect(getStorage('pidCode')).toBe(expectedReferrer)
})

test('an order contains the referrer, unless buyers have opened their own link', () => {
  const buyerId = 7
  signInUser(undefined, { id: buyerId })
  expect(orderReferrer()).toBe(PREVIOUS_REFERRER)
  setStorage('pidCode', String(buyerId))
  expect(orderReferrer()).toBeUndefined()
})
