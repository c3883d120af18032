/** What a service message is about. */
export const SubscribeBusinessType = { activityStart: 1, afterSales: 2, prescription: 9, readyForPickup: 11 } as const

/** Template of a service message. The operator can send such messages through WeChat if the user has agreed. */
export interface MessageTemplate {
  /** One of `SubscribeBusinessType`. The spelling is the server's. */
  bsusinessType: number
  /** The template's id in WeChat; empty until WeChat has approved the template. */
  sendTemplateId: string
}
