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

const defaultOptions = {}
const tabOptions = { keepsPreviousReferrer: true }
const productOptions = { acceptsTimeline: true }
const isShare = 'true'
const isShareTimeline = 'true'
/** Parameter of links that the live player creates. */
const custom_params = encodeURIComponent('{"isShare":true,"userId":8}')

test.each([
  ['a chat link', { isShare, userId: '7' }, defaultOptions, '7'],
  ['a chat link shared by a signed-out user', { isShare }, defaultOptions, ''],
  ['a chat link to a tab, shared by a signed-out user', { isShare }, tabOptions, PREVIOUS_REFERRER],
  ['a timeline link', { isShareTimeline, userId: '7' }, defaultOptions, PREVIOUS_REFERRER],
  ['a timeline link to a product', { isShareTimeline, userId: '7' }, productOptions, '7'],
  ['a chat link with an invalid user id', { isShare, userId: '7&pid=8' }, defaultOptions, ''],
  ['a link that was not shared', { userId: '7' }, defaultOptions, PREVIOUS_REFERRER],
  ['a link from the live player', { custom_params }, tabOptions, '8'],
  ['a chat link that also has live player parameters', { custom_params, isShare, userId: '7' }, tabOptions, '7'],
  ['a malformed link from the live player', { custom_params: '%7B"userId"%' }, tabOptions, PREVIOUS_REFERRER],
  ['a program code created by user 9', { scene: encodeScene(9, '12_3') }, defaultOptions, '9'],
  ["a program code that the server doesn't know", { scene: 'unknown' }, defaultOptions, PREVIOUS_REFERRER],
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
