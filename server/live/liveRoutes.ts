import { live_list, live_play_back } from '../../src/types/endpoints'
import type { Endpoints } from '../answer'
import { liveRooms, recordingsOf } from './liveRooms'

export function liveRoutes({ get }: Endpoints) {
  get(live_list, (asked) => asked.page(liveRooms))
  get(live_play_back, (asked) => asked.page(recordingsOf(asked.number('room_id'))))
}
