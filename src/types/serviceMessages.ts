/** Subject of a service message. The server has more codes than these. */
export const SubscribeBusinessType = { activityStart: 1, afterSales: 2, prescription: 9, readyForPickup: 11 } as const

/** Message template. The operator can send it through WeChat after the user has agreed. */
export interface MessageTemplate {
  /** The server's spelling. */
  bsusinessType: number
  /** The template's id in WeChat; empty until WeChat has approved the template. */
  sendTemplateId: string
}
