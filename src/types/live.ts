/** How far a live room is; servers send others as well, which count as over. */
export const LiveStatus = { live: 101, planned: 102, ended: 103 } as const

/** A live room, as the platform's live player knows it. */
export interface LiveRoom {
  roomid: number
  name?: string
  /** Fills the room's page and its card. */
  cover_img?: string
  /** Stands in lists and on the poster. */
  share_img?: string
  live_status?: number
  /** Planned, in Unix seconds. */
  start_time?: number
  /** The host's name. */
  anchor_name?: string
}

/** One film of what was recorded in a room. */
export interface LiveRecording {
  media_url: string
}
