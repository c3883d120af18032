import { fans_user_list, follow_user_list } from '../../src/types/endpoints'
import type { Endpoints } from '../endpoints'

export function followRoutes({ get }: Endpoints) {
  get(follow_user_list, (request) => {
    const { accounts, marks } = request.world
    const user = request.number('uid') || request.requireUser().id
    const followedIds = marks.markedBy(`${request.number('behavior')}/${request.number('type')}`, user)
    return request.paginate(followedIds.flatMap((id) => accounts.byId(id) ?? [])).map(({ id, avatar, nickName }) => ({
      uid: id,
      avatar,
      userName: nickName,
    }))
  })
  get(fans_user_list, (request) => {
    const { accounts, marks } = request.world
    const fans = marks.usersOf(`1/${request.number('type')}`, request.number('id')).reverse()
    return {
      list: request.paginate(fans.flatMap((id) => accounts.byId(id) ?? [])).map(({ id, avatar, nickName }) => ({
        id,
        avatar,
        nickName,
      })),
    }
  })
}
