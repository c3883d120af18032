/** Converts the application to the payment partner between the form's format and the stored one. */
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

/** Trees for looking up the codes of an application. */
interface CodeTrees {
  areas: CodeNode[]
  bankAreas: CodeNode[]
  categories: CodeNode[]
}

const textFields = [...settlementTextFields, ...licenceTextFields]
type Texts = Record<(typeof textFields)[number], string>
const textsOf = (settlement: Settlement) =>
  Object.fromEntries(textFields.map((name) => [name, String(settlement[name] ?? '')])) as Texts

/** Initial coordinates in the form of a new merchant. */
const DEFAULT_POSITION = { lat: '28.22505', lng: '112.92927' }

export const emptyForm = () => ({
  name: '',
  phone: '',
  ...textsOf(DEFAULT_POSITION),
  haveLicenseNo: QualificationType.licensed as number,
  bankAcctType: BankAccountType.corporate as number,
  mcc: undefined as MerchantCategory | undefined,
  /** Merchant's province, city and district, as text and as codes. */
  cityAddress: '',
  cityIds: [] as Id[],
  /** Province and city of the bank, as text and as codes. */
  cardAddress: [] as string[],
  cardIds: [] as Id[],
  isShowCity: true,
})
export type SettleForm = ReturnType<typeof emptyForm>

/**
 * Returns the nodes for a path of codes, one per level, up to the first unknown code. Codes may be numbers or strings.
 */
export function nodesAt(tree: CodeNode[], [code, ...innerCodes]: (Id | undefined)[]): CodeNode[] {
  const node = tree.find((it) => String(it.code) === String(code))
  return node ? [node, ...nodesAt(node.children ?? [], innerCodes)] : []
}
const namesAt = (tree: CodeNode[], codes: (Id | undefined)[]) => nodesAt(tree, codes).map(({ name }) => name)
const definedIds = (ids: (Id | undefined)[]) => ids.filter((id) => id !== undefined)

/** Returns the merchant category with its sub-category, or undefined unless both are known. */
function categoryAt(tree: CodeNode[], mcc?: string): MerchantCategory | undefined {
  const [category, childrenObj] = nodesAt(tree, listFromJson<Id>(mcc))
  return category && childrenObj && { ...category, childrenObj }
}

/** Converts a stored application to form values. */
export function formOf(
  application: Partial<SettleApplication>,
  { areas, bankAreas, categories }: CodeTrees,
): SettleForm {
  const { name = '', phone = '', settlement = {}, bizContent } = application
  const { provCode, areaCode, countryCode, province, city } = settlement
  const cityIds = definedIds([provCode, areaCode, countryCode])
  const cardIds = definedIds([province, city])
  const [bankProvince] = nodesAt(bankAreas, cardIds)
  return {
    name,
    phone,
    ...textsOf(settlement),
    haveLicenseNo: Number(settlement.haveLicenseNo ?? QualificationType.licensed),
    bankAcctType: Number(settlement.bankAcctType ?? BankAccountType.corporate),
    mcc: categoryAt(categories, bizContent?.mcc),
    cityAddress: joinAddress(...namesAt(areas, cityIds)),
    cityIds,
    cardAddress: namesAt(bankAreas, cardIds),
    cardIds,
    isShowCity: !bankProvince || Boolean(bankProvince.children?.length),
  }
}

export const hasLicence = ({ haveLicenseNo }: Pick<SettleForm, 'haveLicenseNo'>) =>
  haveLicenseNo === QualificationType.licensed

const personalPapers = ['legalPersonidPositivePic', 'legalPersonidOppositePic', 'bankPic'] as const
const licencePapers = ['licensePic', 'checkStandImg', 'merchantPhoto', 'shopInner', 'agreeProtocol'] as const
export type Files = Record<keyof AttachedFiles, string>

const pick = <Name extends string>(from: Record<Name, string>, names: readonly Name[]) =>
  Object.fromEntries(names.map((name) => [name, from[name].trim()])) as Partial<Record<Name, string>>

/** Converts form values to the parts of an application. Merchants without a licence submit no licence data. */
export function partsOf(form: SettleForm, files: Files) {
  const { mcc, cityIds, cardIds } = form
  const isLicensed = hasLicence(form)
  const settlement: Settlement = {
    ...pick(form, isLicensed ? textFields : settlementTextFields),
    haveLicenseNo: form.haveLicenseNo,
    provCode: cityIds[0],
    areaCode: cityIds[1],
    countryCode: cityIds[2],
    bankAcctType: form.bankAcctType,
    cardNo: form.cardNo.replace(/\s/g, ''),
    province: cardIds[0],
    city: cardIds[1],
  }
  const attachFile: AttachedFiles = pick(files, isLicensed ? [...personalPapers, ...licencePapers] : personalPapers)
  const bizContent = { mcc: mcc?.childrenObj && JSON.stringify([mcc.code, mcc.childrenObj.code]) }
  return { settlement, attachFile, bizContent }
}

/**
 * Applies the changes between two form states to the stored data. Everything else is kept, including fields that the
 * form doesn't have.
 */
export function applyChanges<Part extends object>(stored: Part | undefined, before: Part, current: Part): Part {
  if (!stored) return current
  const names = [...new Set([...Object.keys(before), ...Object.keys(current)])] as (keyof Part)[]
  const changes = names.flatMap((name) => (before[name] === current[name] ? [] : [[name, current[name]]]))
  return { ...stored, ...(Object.fromEntries(changes) as Part) }
}
