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
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import type { Addresses } from './addresses'

const row = ({ userId: _owner, ...address }: ReturnType<Addresses['own']>): Address => address

function required(request: ApiRequest, field: string, message: string): string {
  const text = request.text(field).trim()
  if (!text) throw new ApiError(message)
  return text
}

function save(request: ApiRequest): Address {
  const { id: userId } = request.requireUser()
  const { addresses } = request.world
  const fields = {
    userId,
    name: required(request, 'name', '请填写收货人姓名'),
    phone: required(request, 'phone', '请填写手机号'),
    region: required(request, 'region', '请选择收货人地区'),
    address: required(request, 'address', '请选择收货人地区'),
    house: required(request, 'house', '请输入详细地址'),
    isDefault: request.number('isDefault') === 1 ? (1 as const) : (0 as const),
    lat: request.number('lat') || undefined,
    lng: request.number('lng') || undefined,
  }
  const addressId = request.number('id')
  return row(addresses.save(fields, addressId ? addresses.own(userId, addressId).id : undefined))
}

export function addressRoutes({ get, post }: Endpoints) {
  const theDefault = ({ world, user }: ApiRequest) => {
    const [address] = user ? world.addresses.of(user.id) : []
    return address ? row(address) : null
  }
  get(address_default, theDefault)
  get(address_get_default, theDefault)
  get(address_list, (request) => ({
    list: request.page(request.world.addresses.of(request.requireUser().id)).map(row),
  }))
  get(address_get, (request) => row(request.world.addresses.own(request.requireUser().id, request.number('id'))))
  post(address_save, save)
  post(address_set_default, (request) => {
    const { id } = request.requireUser()
    request.world.addresses.settleDefault(id, request.world.addresses.own(id, request.number('id')).id)
    return null
  })
  post(address_delete, (request) => {
    request.world.addresses.delete(request.requireUser().id, request.number('id'))
    return null
  })
}
