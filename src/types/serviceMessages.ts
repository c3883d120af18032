/** What a service message is about. The server has more of these codes. */
export const SubscribeBusinessType = { activityStart: 1, afterSales: 2, prescription: 9, readyForPickup: 11 } as const

/** A message that the operator may send through WeChat once the user has agreed to it. */
export interface MessageTemplate {
  /** Spelled so by the server. */
  bsusinessType: number
  /** The platform's id; empty while the platform has not approved the template. */
  sendTemplateId: string
}
