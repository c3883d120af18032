/** What pages hand to a bar that they draw at their foot. */
export interface FootProps {
  /** The page's own channel: its item is marked, and does nothing when tapped. */
  channel?: string
  /** Each change counts the cart anew: pages turn it over whenever they show. */
  isUpdate?: boolean
  /** 2 counts the points shop's exchange list, anything else the shop cart. */
  productType?: number | string
}

export interface FootItem {
  text: string
  iconPath: string
  selectedIconPath: string
  channel: string
}
