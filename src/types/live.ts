/** Status of a live room. A room with any other status is over, but has no recording. */
export const LiveStatus = { live: 101, planned: 102, ended: 103 } as const

export interface LiveRoom {
  roomid: number
  name?: string
  /** Image for the room's page and share card. */
  cover_img?: string
  /** Image for lists and the poster. */
  share_img?: string
  live_status?: number
  /** Scheduled start, in Unix seconds. */
  start_time?: number
  /** Name of the host. */
  anchor_name?: string
}

export interface LiveRecording {
  media_url: string
}
