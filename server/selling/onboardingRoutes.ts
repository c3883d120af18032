import {
  api_lakala_area,
  api_lakala_bank,
  api_lakala_bank_area,
  api_lakala_category,
  api_merchant_settled_authList,
  api_merchant_settled_info,
  api_merchant_settled_save,
  api_settled_channelList,
  api_supplierProduct_saveSupplier,
  pay_split_apply_info,
  pay_split_apply_saveOrUpdate,
  pay_split_getParams,
  supplier_get,
} from '../../src/types/endpoints'
import type { SettleApplication, SupplierDraft } from '../../src/types/onboarding'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { documentUrls } from './documents'
import { applyForSettlement, applyForSplit, saveSeller } from './onboardingSteps'
import { addressAreas, bankAreas, branchesIn, merchantCategories } from './partnerLists'

/** Returns the signed-in seller's onboarding data. Throws unless `supplierId` in the request is the seller's own id. */
function ownOnboarding(request: ApiRequest<{ supplierId?: unknown }>) {
  const { supplierId } = request.requireUser()
  const ownId = Number(supplierId)
  if (!supplierId || request.number('supplierId') !== ownId) throw new ApiError('该商家不存在')
  return { id: ownId, ...request.world.onboarding.get(ownId) }
}

/** Id of the payment partner. */
const PLATFORM_ID = 11

/**
 * Endpoints for onboarding sellers: their details, the registration with the payment partner, and the split of
 * payments.
 */
export function onboardingRoutes({ get, post }: Endpoints) {
  get(supplier_get, (request) => {
    const { seller, settlement } = request.world.onboarding.get(Number(request.requireUser().supplierId)) ?? {}
    // Once the seller has applied to the payment partner, the status of that application counts.
    return seller ? { ...seller, state: settlement?.settleStatus ?? seller.state } : null
  })
  post(api_supplierProduct_saveSupplier, (request) => {
    const refund = request.json<SupplierDraft['refund']>('refund') ?? {
      address: '',
      contactName: '',
      contactPhone: '',
    }
    saveSeller(request.world, request.requireUser(), {
      name: request.text('name'),
      phone: request.text('phone'),
      refund,
    })
    return null
  })

  get(api_merchant_settled_authList, () => [{ id: PLATFORM_ID }])
  get(api_lakala_area, () => addressAreas)
  get(api_lakala_bank_area, () => bankAreas)
  get(api_lakala_category, () => merchantCategories)
  get(api_lakala_bank, (request) => branchesIn(request.text('parent'), request.text('bankName')))
  get(api_merchant_settled_info, (request) => ownOnboarding(request).settlement ?? null)
  post(api_merchant_settled_save, (request) => {
    applyForSettlement(request.world, ownOnboarding(request).id, request.allFields() as SettleApplication)
    return null
  })

  get(api_settled_channelList, () => [{ id: 21, platformId: PLATFORM_ID, brief: '拉卡拉支付' }])
  get(pay_split_getParams, () => ({ ratio: 70, ...documentUrls }))
  get(pay_split_apply_info, (request) => ownOnboarding(request).paymentSplit ?? null)
  post(pay_split_apply_saveOrUpdate, (request) => {
    applyForSplit(request.world, ownOnboarding(request).id, {
      platformId: request.text('platformId'),
      channelId: request.text('channelId'),
      mobile: request.text('mobile'),
      splitLowestRatio: request.text('splitLowestRatio'),
      splitFile: request.text('splitFile') || undefined,
    })
    return null
  })
}
