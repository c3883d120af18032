import type { Address } from '../../src/types/checkout'
import { ApiError } from '../apiError'
import { type Row, Table } from '../table'

type SavedAddress = Omit<Address, 'id'> & { userId: number }

/** Delivery addresses of all users. A user who has addresses always has exactly one default. */
export class Addresses extends Table<SavedAddress> {
  constructor() {
    super('该地址不存在或已删除')
  }

  /** Default first, then latest first. */
  of = (user: number) =>
    this.all()
      .filter(({ userId }) => userId === user)
      .reverse()
      .sort((a, b) => b.isDefault - a.isDefault)
  getOwn(user: number, id: number): Row<SavedAddress> {
    const address = this.get(id)
    if (address.userId !== user) throw new ApiError('该地址不存在或已删除')
    return address
  }

  save(fields: SavedAddress, id?: number): Row<SavedAddress> {
    const savedAddress = id ? this.put(id, fields) : this.add(fields)
    this.setDefault(savedAddress.userId, savedAddress.isDefault ? savedAddress.id : undefined)
    return this.get(savedAddress.id)
  }
  delete(user: number, id: number) {
    this.remove(this.getOwn(user, id).id)
    this.setDefault(user)
  }
  /** Makes an address the default; without `defaultId`, keeps the current default or selects the latest address. */
  setDefault(user: number, defaultId?: number) {
    const addresses = this.of(user)
    const defaultAddressId = defaultId ?? addresses[0]?.id
    for (const { id, ...address } of addresses) this.put(id, { ...address, isDefault: id === defaultAddressId ? 1 : 0 })
  }
}
