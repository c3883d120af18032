/** Conversion between the form values and the stored format of a seller's application to the payment partner. */
import type { Id } from '@/types/account'
import {
  type AttachedFiles,
  BankAccountType,
  licenceTextFields,
  type MerchantCategory,
  QualificationType,
  type SettleApplication,
  type Settlement,
  settlementTextFields,
} from '@/types/onboarding'
import type { CodeNode } from '@/types/region'
import { listFromJson } from '@/utils/json'
import { joinAddress } from '@/utils/texts'

/** The payment partner's regions and business categories, of which an application only contains the codes. */
interface CodeTrees {
  /** Regions for the seller's address. */
  areas: CodeNode[]
  /** Regions for the seller's bank. */
  bankAreas: CodeNode[]
  categories: CodeNode[]
}

const textFields = [...settlementTextFields, ...licenceTextFields]
type Texts = Record<(typeof textFields)[number], string>
const pickTexts = (settlement: Settlement) =>
  Object.fromEntries(textFields.map((name) => [name, String(settlement[name] ?? '')])) as Texts

/** Coordinates sent with new applications. The form asks for a location only if an existing application has none. */
const DEFAULT_POSITION = { lat: '28.22505', lng: '112.92927' }

export const createInitialValues = () => ({
  name: '',
  phone: '',
  ...pickTexts(DEFAULT_POSITION),
  haveLicenseNo: QualificationType.licensed as number,
  bankAcctType: BankAccountType.corporate as number,
  mcc: undefined as MerchantCategory | undefined,
  /** Seller's province, city and district as text. `cityIds` contains their codes. */
  cityAddress: '',
  cityIds: [] as Id[],
  /** Names of the bank's province and city. `cardIds` contains their codes. */
  cardAddress: [] as string[],
  cardIds: [] as Id[],
  /** False if the bank's province has no cities. */
  isShowCity: true,
})
export type SettleFormValues = ReturnType<typeof createInitialValues>

/**
 * Finds the nodes for a path of codes, such as those of a province and a city. Stops at the first unknown code. Codes
 * may be numbers or strings.
 */
export function findNodes(tree: CodeNode[], [code, ...innerCodes]: (Id | undefined)[]): CodeNode[] {
  const node = tree.find((it) => String(it.code) === String(code))
  return node ? [node, ...findNodes(node.children ?? [], innerCodes)] : []
}
const findNames = (tree: CodeNode[], codes: (Id | undefined)[]) => findNodes(tree, codes).map(({ name }) => name)
const definedIds = (ids: (Id | undefined)[]) => ids.filter((id) => id !== undefined)

/**
 * Finds the seller's business category and subcategory by their codes, a JSON array. Returns undefined unless both are
 * known.
 */
function findCategory(tree: CodeNode[], codesJson?: string): MerchantCategory | undefined {
  const [category, childrenObj] = findNodes(tree, listFromJson<Id>(codesJson))
  return category && childrenObj && { ...category, childrenObj }
}

export function toFormValues(
  application: Partial<SettleApplication>,
  { areas, bankAreas, categories }: CodeTrees,
): SettleFormValues {
  const { name = '', phone = '', settlement = {}, bizContent } = application
  const { provCode, areaCode, countryCode, province, city } = settlement
  const cityIds = definedIds([provCode, areaCode, countryCode])
  const cardIds = definedIds([province, city])
  const [bankProvince] = findNodes(bankAreas, cardIds)
  return {
    name,
    phone,
    ...pickTexts(settlement),
    haveLicenseNo: Number(settlement.haveLicenseNo ?? QualificationType.licensed),
    bankAcctType: Number(settlement.bankAcctType ?? BankAccountType.corporate),
    mcc: findCategory(categories, bizContent?.mcc),
    cityAddress: joinAddress(...findNames(areas, cityIds)),
    cityIds,
    cardAddress: findNames(bankAreas, cardIds),
    cardIds,
    isShowCity: !bankProvince || Boolean(bankProvince.children?.length),
  }
}

export const hasLicence = ({ haveLicenseNo }: Pick<SettleFormValues, 'haveLicenseNo'>) =>
  haveLicenseNo === QualificationType.licensed

const personalPhotoNames = ['legalPersonidPositivePic', 'legalPersonidOppositePic', 'bankPic'] as const
const licencePhotoNames = ['licensePic', 'checkStandImg', 'merchantPhoto', 'shopInner', 'agreeProtocol'] as const
export type PhotoUrls = Record<keyof AttachedFiles, string>

const pickTrimmed = <Name extends string>(from: Record<Name, string>, names: readonly Name[]) =>
  Object.fromEntries(names.map((name) => [name, from[name].trim()])) as Partial<Record<Name, string>>

/** Converts form values to the parts of an application. Without a business licence, leaves out the licence data. */
export function toApplicationParts(form: SettleFormValues, photoUrls: PhotoUrls) {
  const { mcc, cityIds, cardIds } = form
  const isLicensed = hasLicence(form)
  const settlement: Settlement = {
    ...pickTrimmed(form, isLicensed ? textFields : settlementTextFields),
    haveLicenseNo: form.haveLicenseNo,
    provCode: cityIds[0],
    areaCode: cityIds[1],
    countryCode: cityIds[2],
    bankAcctType: form.bankAcctType,
    cardNo: form.cardNo.replace(/\s/g, ''),
    province: cardIds[0],
    city: cardIds[1],
  }
  const attachFile: AttachedFiles = pickTrimmed(
    photoUrls,
    isLicensed ? [...personalPhotoNames, ...licencePhotoNames] : personalPhotoNames,
  )
  const bizContent = { mcc: mcc?.childrenObj && JSON.stringify([mcc.code, mcc.childrenObj.code]) }
  return { settlement, attachFile, bizContent }
}

/**
 * Returns the stored data with the user's changes, which are the differences between `before` and `current`. Keeps
 * everything else, including fields that the form doesn't have.
 */
export function applyChanges<Part extends object>(stored: Part | undefined, before: Part, current: Part): Part {
  if (!stored) return current
  const names = [...new Set([...Object.keys(before), ...Object.keys(current)])] as (keyof Part)[]
  const changes = names.flatMap((name) => (before[name] === current[name] ? [] : [[name, current[name]]]))
  return { ...stored, ...(Object.fromEntries(changes) as Part) }
}
