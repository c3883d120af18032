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

const toAddressResponse = ({ userId: _owner, ...address }: ReturnType<Addresses['getOwn']>): Address => address

function requiredText(request: ApiRequest, field: string, message: string): string {
  const text = request.text(field).trim()
  if (!text) throw new ApiError(message)
  return text
}

function saveAddress(request: ApiRequest): Address {
  const { id: userId } = request.requireUser()
  const { addresses } = request.world
  const fields = {
    userId,
    name: requiredText(request, 'name', '请填写收货人姓名'),
    phone: requiredText(request, 'phone', '请填写手机号'),
    region: requiredText(request, 'region', '请选择收货人地区'),
    address: requiredText(request, 'address', '请选择收货人地区'),
    house: requiredText(request, 'house', '请输入详细地址'),
    isDefault: request.flag('isDefault'),
    lat: request.number('lat') || undefined,
    lng: request.number('lng') || undefined,
  }
  const addressId = request.number('id')
  return toAddressResponse(addresses.save(fields, addressId ? addresses.getOwn(userId, addressId).id : undefined))
}

export function addressRoutes({ get, post }: Endpoints) {
  const getDefaultAddress = ({ world, user }: ApiRequest) => {
    const [address] = user ? world.addresses.of(user.id) : []
    return address ? toAddressResponse(address) : null
  }
  get(address_default, getDefaultAddress)
  get(address_get_default, getDefaultAddress)
  get(address_list, (request) => ({
    list: request.paginate(request.world.addresses.of(request.requireUser().id)).map(toAddressResponse),
  }))
  get(address_get, (request) =>
    toAddressResponse(request.world.addresses.getOwn(request.requireUser().id, request.number('id'))),
  )
  post(address_save, saveAddress)
  post(address_set_default, (request) => {
    const { id } = request.requireUser()
    request.world.addresses.setDefault(id, request.world.addresses.getOwn(id, request.number('id')).id)
    return null
  })
  post(address_delete, (request) => {
    request.world.addresses.delete(request.requireUser().id, request.number('id'))
    return null
  })
}
