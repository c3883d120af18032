import { call, callOrNotify, type Outcome } from '@/kit/http'
import { msg } from '@/kit/toasts'
import type { PageForm } from '@/kit/pager'
import { openPage, createActivePageCheck } from '@/kit/pages'
import { signedInUserId } from '@/kit/signIn'
import type { Id } from '@/types/account'
import { live_list, live_play_back } from '@/types/endpoints'
import type { LiveRoom } from '@/types/live'
import { formatTimestamp } from '@/utils/dates'

/** Live room with its start time, if known: `time` "2026-03-09 20:05:00", `month` "03月09日", `hour` "20:05". */
export interface ShownRoom extends LiveRoom {
  id: number
  time?: string
  month: string | undefined
  hour: string | undefined
}

function toShownRoom(room: LiveRoom): ShownRoom {
  const { roomid, share_img } = room
  const start = Number(room.start_time)
  const time = start ? formatTimestamp(new Date(start * 1000)) : undefined
  const [, month, day, hour] = /-(\d+)-(\d+) (\d+:\d+)/.exec(time ?? '') ?? []
  return {
    ...room,
    id: roomid,
    live_status: Number(room.live_status),
    // HTTPS pages block pictures loaded over HTTP.
    share_img: share_img?.includes('https') ? share_img : share_img?.replace('http', 'https'),
    time,
    month: month && `${month}月${day}日`,
    hour,
  }
}

export async function loadRooms(pageFields: PageForm): Promise<Outcome<ShownRoom[]>> {
  const response = await call('GET', live_list, pageFields)
  return response.ok ? { ok: true, data: response.data?.map(toShownRoom) } : response
}

/**
 * Opens a room in the live player. The player passes `custom_params` to the page that it opens, which stores this user
 * as the referrer.
 */
export const enterRoom = (room_id: Id) =>
  openPage('plugin-private://live-player-plugin/room', {
    room_id,
    custom_params: JSON.stringify({ isShare: true, userId: signedInUserId() }),
  })

/** Opens the recording of a past live session, or shows a message if it isn't ready yet. */
export async function playBack(room_id: Id) {
  const isPageActive = createActivePageCheck()
  const response = await callOrNotify('GET', live_play_back, { page: 1, limit: 10, room_id })
  if (!response.ok || !isPageActive()) return
  if (response.data?.length) openPage('pages/video/video', { videoList: JSON.stringify(response.data) })
  else msg('回放生成中')
}
