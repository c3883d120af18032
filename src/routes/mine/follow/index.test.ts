import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { BehaviorCode } from '@/types/behavior'
import { fans_user_list, follow_user_list } from '@/types/endpoints'

const { followUser, followShop } = BehaviorCode
const COMMUNITY_PROFILE_ROUTE = 'topics/home/home'
const SHOP_PROFILE_ROUTE = 'product/home/home'

test.each([
  {
    list: 'users followed by another user',
    route: 'mine/follow/index',
    query: { userId: 301, type: followUser.type },
    endpoint: follow_user_list,
    sentFields: { behavior: '1', type: '11', uid: '301' },
    profileRoute: COMMUNITY_PROFILE_ROUTE,
  },
  {
    list: 'shops followed by the signed-in user',
    route: 'mine/follow/index',
    query: { isBusiness: true, type: followShop.type },
    endpoint: follow_user_list,
    sentFields: { behavior: '1', type: '60' },
    profileRoute: SHOP_PROFILE_ROUTE,
  },
  {
    list: 'fans of a user',
    route: 'mine/fans/index',
    query: { userId: 301 },
    endpoint: fans_user_list,
    sentFields: { type: '11', id: '301' },
    profileRoute: COMMUNITY_PROFILE_ROUTE,
  },
])('lists the $list, with links to their profiles', async ({ route, query, endpoint, sentFields, profileRoute }) => {
  const connection = connect()
  signInUser()
  const page = await openAppWith(connection, route, query)
  expect(connection.requestsTo(endpoint)[0]!.fields).toEqual({ page: '1', limit: '10', ...sentFields })
  expect(page.app.find('.page:not(.covered) li a').attributes('href')).toMatch(
    new RegExp(`${profileRoute}\\?userId=\\d+$`),
  )
})
