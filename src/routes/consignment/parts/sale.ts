/** Sales terms that record and merchandise listings share, converted between form values and the stored listing. */
import type { Flag } from '@/types/account'
import type { ListedSku, ListingDraft, StoredListing } from '@/types/consignment'
import { NO_SPECIFICATIONS, ShippingOption } from '@/types/shop'
import { isAmount, hasPartialCents } from '@/utils/money'

export const MAX_TITLE_LENGTH = 60
export const MAX_PICTURES = 15

export const noYesNames = ['否', '是']
export const postageNames = ['不包邮', '包邮']
const { collect, ordinary, express } = ShippingOption
/** Shipping options: `paid` by the buyer, or `free` with the postage included in the price. */
export const shippingOptions = {
  paid: [
    { id: collect, name: '顺丰到付' },
    { id: ordinary, name: '普通快递' },
    { id: express, name: '顺丰快递' },
  ],
  free: [
    { id: ordinary, name: '普快包邮' },
    { id: express, name: '顺丰包邮' },
  ],
}

export interface SaleForm {
  title: string
  price: string
  stock: string
  /** Whether the price includes the postage. */
  isPostage: Flag
  /** Id from `shippingOptions.paid`. */
  paidOptionId: number
  /** Id from `shippingOptions.free`. */
  freeOptionId: number
  postage: string
  isOfficial: Flag
  isBargaining: Flag
  isStock: Flag
  /** Shipping date of an item that isn't in stock. */
  shippingDate: string
}
export const emptySale = (isPostage: Flag): SaleForm => ({
  title: '',
  price: '',
  stock: '',
  isPostage,
  paidOptionId: collect,
  freeOptionId: ordinary,
  postage: '',
  isOfficial: 0,
  isBargaining: 0,
  isStock: 1,
  shippingDate: '',
})

export const flagOf = (value: unknown): Flag => (Number(value) === 1 ? 1 : 0)
const textOf = (value: unknown) => String((value as string | number | null | undefined) ?? '')
/** Returns the id as a number, or the id of the first option if no option has this id. */
const validOptionId = (options: { id: number }[], id: unknown) =>
  options.find((it) => it.id === Number(id))?.id ?? options[0]!.id

export function saleOf(listing: StoredListing): SaleForm {
  const { isPostage, expressCompany, postMoney, isBargaining, isStock } = listing.productLibrary ?? {}
  const [sku] = listing.skuList ?? []
  return {
    title: textOf(listing.title),
    price: textOf(sku?.salePrice),
    stock: textOf(sku?.stock),
    isPostage: flagOf(isPostage),
    paidOptionId: validOptionId(shippingOptions.paid, expressCompany),
    freeOptionId: validOptionId(shippingOptions.free, expressCompany),
    postage: needsPostage({ isPostage: flagOf(isPostage), paidOptionId: Number(expressCompany) })
      ? textOf(postMoney)
      : '',
    isOfficial: flagOf(listing.isOfficial),
    isBargaining: flagOf(isBargaining),
    isStock: flagOf(isStock ?? 1),
    shippingDate: textOf(listing.estimatedDeliveryTime).slice(0, 10),
  }
}

/** Whether the buyer pays a postage that the seller sets. */
export const needsPostage = ({ isPostage, paidOptionId }: Pick<SaleForm, 'isPostage' | 'paidOptionId'>) =>
  !isPostage && paidOptionId !== collect

/**
 * Returns the stored value if the user hasn't changed the field, so that it is sent back exactly as it was. An empty
 * field counts as unchanged if the stored value is 0, as the form may show a postage of 0 as empty.
 */
const unchangedOrTrimmed = <Value>(text: string, stored: Value) =>
  textOf(stored) === text || (text === '' && textOf(stored) === '0') ? stored : text.trim()

/**
 * Returns the only SKU of a listing. With `includeUpdateFields`, also contains price and stock as `salePriceUpdate` and
 * `stockUpdate`, which the server expects when a listing is edited.
 */
function skuOf({ price, stock }: SaleForm, storedSku: ListedSku | undefined, includeUpdateFields: boolean): ListedSku {
  const priceAndStock = {
    salePrice: unchangedOrTrimmed(price, storedSku?.salePrice),
    stock: unchangedOrTrimmed(stock, storedSku?.stock),
  }
  return {
    ...(storedSku ?? { skuCode: '', marketPrice: '' }),
    ...priceAndStock,
    properties: NO_SPECIFICATIONS,
    isDefault: 1,
    state: 1,
    costPrice: 0,
    ...(includeUpdateFields && {
      stockUpdate: priceAndStock.stock,
      salePriceUpdate: priceAndStock.salePrice,
      isSave: 0,
    }),
  }
}

export function saleFields(form: SaleForm, includeUpdateFields: boolean, stored?: StoredListing): ListingDraft {
  const { isPostage, isOfficial, isStock } = form
  return {
    title: form.title.trim(),
    skuList: [skuOf(form, stored?.skuList?.[0], includeUpdateFields)],
    isPostage,
    expressCompany: isPostage ? form.freeOptionId : form.paidOptionId,
    postMoney: needsPostage(form) ? unchangedOrTrimmed(form.postage, stored?.productLibrary?.postMoney) : 0,
    isOfficial,
    isBargaining: isOfficial ? 0 : form.isBargaining,
    isStock,
    estimatedDeliveryTime: isStock ? '' : form.shippingDate,
    isAudit: 0,
  }
}

const isPrice = (text: string) => isAmount(text.trim()) && !hasPartialCents(text)

/** For `firstErrorMessage`. */
type Check = [hasFailed: boolean, message: string]

/** Invalid numbers are rejected rather than corrected, so that a typing error doesn't become a different price. */
export const priceAndStockChecks = ({ price, stock }: SaleForm): Check[] => [
  [!price.trim(), '请填写零售价'],
  [!isPrice(price), '零售价须为数字，最多两位小数'],
  [!stock.trim(), '请填写库存'],
  [!/^\d+$/.test(stock.trim()), '库存须为整数'],
]
export const postageCheck = (form: SaleForm): Check => [
  needsPostage(form) && form.postage.trim() !== '' && !isPrice(form.postage),
  '邮费须为数字，最多两位小数',
]
export const dateCheck = ({ isStock, shippingDate }: SaleForm): Check => [
  !isStock && !shippingDate,
  '请填写预计发货时间',
]
