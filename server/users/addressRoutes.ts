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
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import type { Addresses } from './addresses'

const row = ({ userId: _owner, ...address }: ReturnType<Addresses['own']>): Address => address

function required(asked: Asked, field: string, message: string): string {
  const text = asked.text(field).trim()
  if (!text) throw new Refusal(message)
  return text
}

function save(asked: Asked): Address {
  const { id: userId } = asked.signedIn()
  const { addresses } = asked.world
  const fields = {
    userId,
    name: required(asked, 'name', '请填写收货人姓名'),
    phone: required(asked, 'phone', '请填写手机号'),
    region: required(asked, 'region', '请选择收货人地区'),
    address: required(asked, 'address', '请选择收货人地区'),
    house: required(asked, 'house', '请输入详细地址'),
    isDefault: asked.number('isDefault') === 1 ? (1 as const) : (0 as const),
    lat: asked.number('lat') || undefined,
    lng: asked.number('lng') || undefined,
  }
  const known = asked.number('id')
  return row(addresses.save(fields, known ? addresses.own(userId, known).id : undefined))
}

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
