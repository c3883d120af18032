import { beforeEach, expect, test } from 'vitest'
import { getStorage, setStorage } from '@/kit/storage'
import { codeKey } from '../../server/operator/programCodeRoutes'
import { connect, signedIn } from '../../tests/support/app'
import { captureReferrer, orderReferrer } from './share'

beforeEach(() => {
  connect()
  setStorage('pidCode', '5')
})

const page = {}
const tab = { keepsOld: true }
const product = { timeline: true }
const [isShare, isShareTimeline] = ['true', 'true']
const fromPlayer = encodeURIComponent('{"isShare":true,"userId":8}')

test.each([
  ['a chat', { isShare, userId: '7' }, page, '7'],
  ['a chat, by somebody signed out', { isShare }, page, ''],
  ['a chat, by somebody signed out, to a tab', { isShare }, tab, '5'],
  ['the timeline', { isShareTimeline, userId: '7' }, page, '5'],
  ['the timeline, to a product', { isShareTimeline, userId: '7' }, product, '7'],
  ['a chat, by nobody whom there is', { isShare, userId: '7&pid=8' }, page, ''],
  ['no share', { userId: '7' }, page, '5'],
  ['the live player', { custom_params: fromPlayer }, tab, '8'],
  ['the live player and a chat', { custom_params: fromPlayer, isShare, userId: '7' }, tab, '7'],
  ['a broken link of the live player', { custom_params: '%7B"userId"%' }, tab, '5'],
  ['a program code', { scene: codeKey(9, '12_3') }, page, '9'],
  ['a program code that the server does not know', { scene: 'gone' }, page, '5'],
])('the referrer of who comes through %s', async (_, opened, rules, referrer) => {
  await captureReferrer(opened, rules)
  expect(getStorage('pidCode')).toBe(referrer)
})

test('an order names the referrer, but not the buyer as their own', () => {
  signedIn(undefined, { id: 7 })
  expect(orderReferrer()).toBe('5')
  setStorage('pidCode', '7')
  expect(orderReferrer()).toBeUndefined()
})
