import type { Address } from '../../src/types/checkout'
import {
  address_default,
  address_delete,
  address_get,
  address_get_default,
  address_list,
  address_save,
  address_set_default,
} from '../../src/types/endpoints'
import { type Asked, type Endpoints, Refusal } from '../answer'
import type { Addresses } from '../state/addresses'

const row = ({ userId: _owner, ...address }: ReturnType<Addresses['own']>): Address => address

const required: Record<string, string> = {
  name: '请填写收货人姓名',
  phone: '请填写手机号',
  region: '请选择收货人地区',
  address: '请选择收货人地区',
  house: '请输入详细地址',
}

function save(asked: Asked): Address {
  const { id: userId } = asked.signedIn()
  const { addresses } = asked.world
  for (const [field, message] of Object.entries(required)) if (!asked.text(field).trim()) throw new Refusal(message)
  const [name, phone, region, address, house] = Object.keys(required).map((field) => asked.text(field)) as [string, string, string, string, string]
  const known = asked.number('id') ? addresses.own(userId, asked.number('id')).id : undefined
  const place = { lat: asked.number('lat') || undefined, lng: asked.number('lng') || undefined }
  return row(addresses.save({ userId, name, phone, region, address, house, isDefault: asked.number('isDefault') === 1 ? 1 : 0, ...place }, known))
}

/** The user's address book. */
export function addressRoutes({ get, post }: Endpoints) {
  const theDefault = ({ world, user }: Asked) => {
    const [address] = user ? world.addresses.of(user.id) : []
    return address ? row(address) : null
  }
  get(address_default, theDefault)
  get(address_get_default, theDefault)
  get(address_list, (asked) => ({ list: asked.page(asked.world.addresses.of(asked.signedIn().id)).map(row) }))
  get(address_get, (asked) => row(asked.world.addresses.own(asked.signedIn().id, asked.number('id'))))
  post(address_save, save)
  post(address_set_default, (asked) => {
    const { id } = asked.signedIn()
    asked.world.addresses.settleDefault(id, asked.world.addresses.own(id, asked.number('id')).id)
    return null
  })
  post(address_delete, (asked) => {
    asked.world.addresses.drop(asked.signedIn().id, asked.number('id'))
    return null
  })
}
