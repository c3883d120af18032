/** How many items of an order line are in a parcel or an after-sales request. */
export interface ParcelItem {
  lineId: number
  quantity: number
}

/** Courier and tracking number of a parcel, and the photos uploaded by the sender. */
export interface Carrier {
  express?: string
  expressNo?: string
  /** Photos of the packaging and the shipping receipt, joined by ",". */
  pic?: string
  /** Store employee who delivers the parcel instead of a courier. */
  rider?: { name: string; phone: string }
}

/** Goods of one supplier, shipped together. */
export interface Parcel {
  id: number
  supplierId: number
  items: ParcelItem[]
  /** One of `ShipmentState`. For pickup, `onItsWay` means that the goods are ready at the store. */
  state: number
  /** Time of shipping, or of the handover at the store. */
  shippedAt?: Date
  trackingIntervalMinutes?: number
  /** Absent unless a seller or the store's staff shipped the parcel. */
  carrier?: Carrier
  /**
   * Absent if the parcel isn't appraised. With `reported`, the parcel is at the appraisal centre until the buyer
   * accepts the result.
   */
  appraisalState?: 'underWay' | 'reported' | 'accepted'
  /** Courier who takes the parcel from the seller to the appraisal centre. */
  appraisalShipment?: Carrier & { sentAt: Date }
}
