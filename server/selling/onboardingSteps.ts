import {
  type SettleApplication,
  SettleStatus,
  type SplitApplication,
  type Supplier,
  type SupplierDraft,
} from '../../src/types/onboarding'
import { ApiError } from '../apiError'
import type { Account } from '../users/accounts'
import type { World } from '../world'
import type { Onboarding } from './onboarding'

const { waiting, passed, refused } = SettleStatus
const REVIEW_SECONDS = 3
/** Phone numbers that end in 0000 are refused, so that this case can be tested. */
export const isRefusedPhone = (phone = '') => phone.endsWith('0000')

/** Registers a seller or updates their details. There is no review, because no page could show why it was refused. */
export function saveSeller({ onboarding }: World, account: Account, { name, phone, refund }: SupplierDraft) {
  if (!name || !phone) throw new ApiError('请填写商家名称和联系电话')
  const { address, ...supplierContact } = refund
  const seller: Supplier = { id: account.id, name, phone, address, supplierContact, state: passed }
  onboarding.set(account.id, { ...onboarding.get(account.id), seller })
  Object.assign(account, { supplierId: account.id, supplierName: name })
}

/**
 * Saves an application, replacing the previous one. Runs `onReviewed` a few seconds later, unless the application has
 * been replaced by then.
 */
function saveApplication<Name extends 'settlement' | 'paymentSplit'>(
  { onboarding, scheduler }: World,
  sellerId: number,
  name: Name,
  application: NonNullable<Onboarding[Name]>,
  onReviewed?: () => void,
) {
  onboarding.set(sellerId, { ...onboarding.get(sellerId)!, [name]: application })
  if (!onReviewed) return
  scheduler.later(REVIEW_SECONDS, () => {
    if (onboarding.get(sellerId)?.[name] === application) onReviewed()
  })
}

/**
 * Applies to the payment partner, which reviews the documents, registers the seller and then opens the settlement
 * account.
 */
export function applyForSettlement(world: World, sellerId: number, application: SettleApplication) {
  const { phone, settlement } = application
  if (!phone || !settlement?.cardNo) throw new ApiError('商家信息不完整')
  const fields = { id: sellerId, params: JSON.stringify(application) }
  saveApplication(world, sellerId, 'settlement', { ...fields, settleStatus: waiting }, () => {
    if (isRefusedPhone(phone)) {
      const errorMsg = '联系人手机号未通过核验，请核对后重新提交'
      return saveApplication(world, sellerId, 'settlement', { ...fields, settleStatus: refused, errorMsg })
    }
    const registered = { ...fields, settleStatus: passed, merShortName: settlement.merchantName }
    // `accountStatus` 1: the settlement account is open.
    saveApplication(world, sellerId, 'settlement', registered, () =>
      saveApplication(world, sellerId, 'settlement', { ...registered, accountStatus: 1 }),
    )
  })
}

/** Applies for splitting payments. The settlement account must be open. */
export function applyForSplit(world: World, sellerId: number, application: Omit<SplitApplication, 'id' | 'state'>) {
  if (Number(world.onboarding.get(sellerId)?.settlement?.accountStatus) !== 1) throw new ApiError('请先完善商家信息')
  const fields = { ...application, id: sellerId, supplierId: sellerId }
  saveApplication(world, sellerId, 'paymentSplit', { ...fields, state: waiting }, () =>
    saveApplication(
      world,
      sellerId,
      'paymentSplit',
      isRefusedPhone(fields.mobile)
        ? { ...fields, state: refused, failedMsg: '联系手机号与开户信息不符，请核对后重新提交' }
        : { ...fields, state: passed },
    ),
  )
}
