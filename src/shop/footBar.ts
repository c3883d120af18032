/** Props of the bottom bars that pages render themselves. */
export interface FootProps {
  /** The page's own item: highlighted and without effect when tapped. */
  channel?: string
  /** The page toggles the value when it becomes active or changes the cart; every change reloads the cart count. */
  isUpdate?: boolean
  /** 2 counts the exchange list of the points shop, any other value the shop cart. */
  productType?: number | string
}

export interface FootItem {
  text: string
  iconPath: string
  selectedIconPath: string
  channel: string
}
