/** So many pieces of an ordered line. */
export interface Pieces {
  lineId: number
  quantity: number
}

/** Goods of one supplier that travel together. */
export interface Parcel {
  id: number
  supplierId: number
  pieces: Pieces[]
  /** See ShipmentState. Goods to pick up are on their way once they wait at the store. */
  state: number
  /** When it was shipped, or handed over at the store. */
  shippedAt?: Date
  /** How fast it travels: the minutes from one track line to the next. */
  pace?: number
  /** Records that are appraised travel on to the buyer when the buyer has accepted the result. */
  appraisal?: 'underWay' | 'reported' | 'accepted'
}
