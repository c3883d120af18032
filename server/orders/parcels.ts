/** Some pieces of an ordered line. */
export interface Pieces {
  lineId: number
  quantity: number
}

/** Who carries a parcel, and what its sender shows of it. */
export interface Carrier {
  express?: string
  expressNo?: string
  /** Pictures of the packing and the receipt, joined by ",". */
  pic?: string
  /** Somebody of the store instead of a courier. */
  rider?: { name: string; phone: string }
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
  /** Absent where the stand-in server has sent it. */
  carrier?: Carrier
  /** Records that are appraised travel on to the buyer when the buyer has accepted the result. */
  appraisal?: 'underWay' | 'reported' | 'accepted'
  /** The way to the appraisal. */
  appraisalTrip?: Carrier & { sentAt: Date }
}
