/** A quantity of an order line. */
export interface Pieces {
  lineId: number
  quantity: number
}

/** Courier of a parcel, and the photos uploaded by the sender. */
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
  pieces: Pieces[]
  /** One of `ShipmentState`. For pickup, `onItsWay` means that the goods are ready at the store. */
  state: number
  /** Time of shipping, or of the handover at the store. */
  shippedAt?: Date
  /** Minutes between tracking updates. */
  trackingIntervalMinutes?: number
  /** Absent if the server shipped the parcel automatically. */
  carrier?: Carrier
  /** Progress of the appraisal. The parcel is shipped to the buyer after the buyer has accepted the result. */
  appraisalState?: 'underWay' | 'reported' | 'accepted'
  /** Shipment to the appraisal centre. */
  appraisalShipment?: Carrier & { sentAt: Date }
}
