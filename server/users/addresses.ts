import type { Address } from '../../src/types/checkout'
import { ApiError } from '../apiError'
import { type Row, Table } from '../table'

type SavedAddress = Omit<Address, 'id'> & { userId: number }

/** Delivery addresses of all users. A user who has addresses always has exactly one default. */
export class Addresses extends Table<SavedAddress> {
  constructor() {
    super('该地址不存在或已删除')
  }

  /** The user's default address, then the others, latest first. */
  of = (ownerId: number) =>
    this.all()
      .filter(({ userId }) => userId === ownerId)
      .reverse()
      .sort((a, b) => b.isDefault - a.isDefault)
  getOwn(userId: number, id: number): Row<SavedAddress> {
    const address = this.get(id)
    if (address.userId !== userId) throw new ApiError('该地址不存在或已删除')
    return address
  }

  save(fields: SavedAddress, id?: number): Row<SavedAddress> {
    const savedAddress = id ? this.put(id, fields) : this.add(fields)
    this.setDefault(savedAddress.userId, savedAddress.isDefault ? savedAddress.id : undefined)
    return this.get(savedAddress.id)
  }
  delete(userId: number, id: number) {
    this.remove(this.getOwn(userId, id).id)
    this.setDefault(userId)
  }
  /** Makes an address the default. Without `addressId`, keeps the current default or selects the latest address. */
  setDefault(userId: number, addressId?: number) {
    const addresses = this.of(userId)
    const defaultId = addressId ?? addresses[0]?.id
    for (const { id, ...address } of addresses) this.put(id, { ...address, isDefault: id === defaultId ? 1 : 0 })
  }
}
