import { live_list, live_play_back } from '../../src/types/endpoints'
import type { Endpoints } from '../endpoints'
import { liveRooms, recordingsOf } from './liveRooms'

export function liveRoutes({ get }: Endpoints) {
  get(live_list, (request) => request.paginate(liveRooms))
  get(live_play_back, (request) => request.paginate(recordingsOf(request.number('room_id'))))
}
