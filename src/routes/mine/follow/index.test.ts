import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import type { Query } from '@/kit/pages'
import { fans_user_list, follow_user_list } from '@/types/endpoints'

const firstPage = { page: '1', limit: '10' }
test.each<[string, string, Query, string, object, string]>([
  [
    'users followed by another user',
    'mine/follow/index',
    { userId: 301, type: 11 },
    follow_user_list,
    { behavior: '1', type: '11', uid: '301' },
    'topics/home/home',
  ],
  [
    'shops followed by the signed-in user',
    'mine/follow/index',
    { isBusiness: true, type: 60 },
    follow_user_list,
    { behavior: '1', type: '60' },
    'product/home/home',
  ],
  ['fans of a user', 'mine/fans/index', { userId: 301 }, fans_user_list, { type: '11', id: '301' }, 'topics/home/home'],
])('lists %s, each linked to their own page', async (_, route, query, endpoint, filter, profileRoute) => {
  const connection = connect()
  signInUser()
  const page = await openAppWith(connection, route, query)
  expect(connection.requestsTo(endpoint)[0]!.fields).toEqual({ ...firstPage, ...filter })
  expect(page.app.find('.page:not(.covered) li a').attributes('href')).toMatch(
    new RegExp(`${profileRoute}\\?userId=\\d+$`),
  )
})
