import { BehaviorCode } from '../../src/types/behavior'
import { fans_user_list, follow_user_list } from '../../src/types/endpoints'
import type { Endpoints } from '../endpoints'

/** Endpoints for the users or shops that a user follows, and for a user's followers. */
export function followRoutes({ get }: Endpoints) {
  get(follow_user_list, (request) => {
    const { accounts, marks } = request.world
    const followerId = request.number('uid') || request.requireUser().id
    const followedIds = marks.markedBy(`${request.number('behavior')}/${request.number('type')}`, followerId)
    return request.paginate(followedIds.flatMap((id) => accounts.byId(id) ?? [])).map(({ id, avatar, nickName }) => ({
      uid: id,
      avatar,
      userName: nickName,
    }))
  })
  get(fans_user_list, (request) => {
    const { accounts, marks } = request.world
    const markKind = `${BehaviorCode.followUser.behavior}/${request.number('type')}`
    const followerIds = marks.userIdsOf(markKind, request.number('id')).reverse()
    return {
      list: request.paginate(followerIds.flatMap((id) => accounts.byId(id) ?? [])).map(({ id, avatar, nickName }) => ({
        id,
        avatar,
        nickName,
      })),
    }
  })
}
