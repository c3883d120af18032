import { type LiveRoom, LiveStatus } from '../../src/types/live'
import { timeInDays } from '../time'

interface SampleRoom {
  name: string
  host: string
  status: number
  /** Negative for past dates; missing if the date isn't set yet. */
  startsInDays?: number
  /** Names of videos in `server/videos`, without the extension. */
  recordings?: string[]
}

const { live, planned, ended } = LiveStatus
/** A status that isn't in `LiveStatus`, to show how the app handles it. */
const BLOCKED = 106

const roomsById: Record<number, SampleRoom> = {
  7: { name: '一箱没有标签的二手唱片，现场开箱', host: '黑胶老唐', status: live, startsInDays: -0.02 },
  8: { name: '周五唱片夜：拆新碟，聊封套', host: '林雾', status: planned, startsInDays: 2.3 },
  9: {
    name: '《潮汐邮局》首发夜',
    host: '林雾',
    status: ended,
    startsInDays: -6.2,
    recordings: ['sleeves', 'turntable'],
  },
  10: { name: '唱针怎么换？手把手教一次', host: '黑胶老唐', status: ended, startsInDays: -0.4 },
  11: { name: '店里的深夜试听', host: '外滩唱片行', status: BLOCKED, startsInDays: -9.1 },
  12: { name: '冬天适合听什么，时间还没定', host: '唱片小满', status: planned },
}
const earlierRooms = ['城市流行', '爵士', '民谣', '电影原声', '后摇', '古典', '电子'].map(
  (style, index): [number, SampleRoom] => [
    20 + index,
    { name: `${style}专场`, host: '外滩唱片行', status: ended, startsInDays: -14 - index * 7, recordings: ['deck'] },
  ],
)
const allRooms = [...Object.entries(roomsById).map(([id, room]) => [Number(id), room] as const), ...earlierRooms]

/** Start time as a Unix timestamp, or 0 if no date is set. Rooms start at 20:00, except the one that is live now. */
function startTimeOf({ status, startsInDays }: SampleRoom): number {
  if (startsInDays === undefined) return 0
  const time = timeInDays(startsInDays)
  if (status !== live) time.setHours(20, 0, 0)
  return Math.floor(time.getTime() / 1000)
}

export const liveRooms: LiveRoom[] = allRooms.map(([roomid, room]) => ({
  roomid,
  name: room.name,
  cover_img: `/pictures/photo/concert-${roomid}.svg`,
  share_img: `/pictures/photo/concert-${roomid}.svg`,
  live_status: room.status,
  start_time: startTimeOf(room),
  anchor_name: room.host,
}))

export const recordingsOf = (roomId: number) =>
  (allRooms.find(([id]) => id === roomId)?.[1].recordings ?? []).map((videoName) => ({
    media_url: `/partner/vod/${videoName}.mp4`,
  }))
