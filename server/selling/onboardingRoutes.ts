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
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { templates } from './documents'
import { applyForSettlement, applyForSplit, saveSeller } from './onboardingSteps'
import { areas, bankAreas, branchesIn, merchantCategories } from './partnerLists'

/** Returns the seller's own onboarding data. Throws if the request contains the id of another seller. */
function ownPapers(asked: Asked<{ supplierId?: unknown }>) {
  const { supplierId } = asked.signedIn()
  const seller = Number(supplierId)
  if (!supplierId || asked.number('supplierId') !== seller) throw new Refusal('该商家不存在')
  return { id: seller, ...asked.world.onboarding.get(seller) }
}

/**
 * Endpoints for onboarding sellers: their details, the registration with the payment partner, and the split of
 * payments.
 */
export function onboardingRoutes({ get, post }: Endpoints) {
  get(supplier_get, (asked) => {
    const { seller, settled } = asked.world.onboarding.get(Number(asked.signedIn().supplierId)) ?? {}
    // Once the seller has applied to the payment partner, the status of that application counts.
    return seller ? { ...seller, state: settled?.settleStatus ?? seller.state } : null
  })
  post(api_supplierProduct_saveSupplier, (asked) => {
    const refund = asked.json<SupplierDraft['refund']>('refund') ?? { address: '', contactName: '', contactPhone: '' }
    saveSeller(asked.world, asked.signedIn(), { name: asked.text('name'), phone: asked.text('phone'), refund })
    return null
  })

  get(api_merchant_settled_authList, () => [{ id: 11 }])
  get(api_lakala_area, () => areas)
  get(api_lakala_bank_area, () => bankAreas)
  get(api_lakala_category, () => merchantCategories)
  get(api_lakala_bank, (asked) => branchesIn(asked.text('parent'), asked.text('bankName')))
  get(api_merchant_settled_info, (asked) => ownPapers(asked).settled ?? null)
  post(api_merchant_settled_save, (asked) => {
    applyForSettlement(asked.world, ownPapers(asked).id, asked.all() as SettleApplication)
    return null
  })

  get(api_settled_channelList, () => [{ id: 21, platformId: 11, brief: '拉卡拉支付' }])
  get(pay_split_getParams, () => ({ ratio: 70, ...templates }))
  get(pay_split_apply_info, (asked) => ownPapers(asked).split ?? null)
  post(pay_split_apply_saveOrUpdate, (asked) => {
    applyForSplit(asked.world, ownPapers(asked).id, {
      platformId: asked.text('platformId'),
      channelId: asked.text('channelId'),
      mobile: asked.text('mobile'),
      splitLowestRatio: asked.text('splitLowestRatio'),
      splitFile: asked.text('splitFile') || undefined,
    })
    return null
  })
}
