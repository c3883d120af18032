import { beforeEach, expect, test } from 'vitest'
import { getStorage, setStorage } from '@/kit/storage'
import { encodeScene } from '../../server/operator/programCodeRoutes'
import { connect, signInUser } from '../../tests/support/app'
import { captureReferrer, orderReferrer } from './share'

beforeEach(() => {
  connect()
  setStorage('pidCode', '5')
})

const page = {}
const tab = { keepsPreviousReferrer: true }
const product = { acceptsTimeline: true }
const [isShare, isShareTimeline] = ['true', 'true']
const fromPlayer = encodeURIComponent('{"isShare":true,"userId":8}')

test.each([
  ['a chat link', { isShare, userId: '7' }, page, '7'],
  ['a chat link shared by a signed-out user', { isShare }, page, ''],
  ['a chat link to a tab, shared by a signed-out user', { isShare }, tab, '5'],
  ['a timeline link', { isShareTimeline, userId: '7' }, page, '5'],
  ['a timeline link to a product', { isShareTimeline, userId: '7' }, product, '7'],
  ['a chat link with an invalid user id', { isShare, userId: '7&pid=8' }, page, ''],
  ['a link that was not shared', { userId: '7' }, page, '5'],
  ['a link from the live player', { custom_params: fromPlayer }, tab, '8'],
  ['a chat link that also has live player parameters', { custom_params: fromPlayer, isShare, userId: '7' }, tab, '7'],
  ['a malformed link from the live player', { custom_params: '%7B"userId"%' }, tab, '5'],
  ['a QR code', { scene: encodeScene(9, '12_3') }, page, '9'],
  ["a QR code that the server doesn't know", { scene: 'gone' }, page, '5'],
])('stores the right referrer when the app is opened through %s', async (_, link, options, referrer) => {
  await captureReferrer(link, options)
  expect(getStorage('pidCode')).toBe(referrer)
})

test('an order contains the referrer, unless that is the buyer', () => {
  signInUser(undefined, { id: 7 })
  expect(orderReferrer()).toBe('5')
  setStorage('pidCode', '7')
  expect(orderReferrer()).toBeUndefined()
})
