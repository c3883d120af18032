import { fans_user_list, follow_user_list } from '../../src/types/endpoints'
import type { Endpoints } from '../answer'

export function followRoutes({ get }: Endpoints) {
  get(follow_user_list, (asked) => {
    const { accounts, marks } = asked.world
    const user = asked.number('uid') || asked.signedIn().id
    const followed = marks.marked(`${asked.number('behavior')}/${asked.number('type')}`, user)
    return asked.page(followed.flatMap((id) => accounts.byId(id) ?? [])).map(({ id, avatar, nickName }) => ({
      uid: id,
      avatar,
      userName: nickName,
    }))
  })
  get(fans_user_list, (asked) => {
    const { accounts, marks } = asked.world
    const fans = marks.of(`1/${asked.number('type')}`, asked.number('id')).reverse()
    return {
      list: asked.page(fans.flatMap((id) => accounts.byId(id) ?? [])).map(({ id, avatar, nickName }) => ({
        id,
        avatar,
        nickName,
      })),
    }
  })
}
