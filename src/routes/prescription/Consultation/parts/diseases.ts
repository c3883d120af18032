/** Disease options of the consultation form, and validation of the order's drugs. */
import { getStorage, setStorage } from '@/kit/storage'
import type { DiseaseChip, OrderDrug } from '@/types/pharmacy'

export const MAX_DISEASES = 2

/** Removes duplicates. Keeps the hospital's data of a disease, which has an id, if a label or the user names it too. */
function uniqueByName(chips: DiseaseChip[]) {
  const chipByName = new Map<string, DiseaseChip>()
  for (const chip of chips) if (!chipByName.get(chip.name)?.id) chipByName.set(chip.name, chip)
  return [...chipByName.values()]
}
/** The label of a drug lists the diseases that it treats, separated by commas. */
const labelledDiseases = ({ label }: OrderDrug) =>
  label ? label.split(',').map((name): DiseaseChip => ({ name, id: '' })) : []

const loadTypedDiseases = () => getStorage('diagnosis') || []
export const rememberDisease = (disease: DiseaseChip) =>
  setStorage('diagnosis', [...loadTypedDiseases(), { ...disease, active: false }])

/** The operator's setting for the diseases on the drugs' labels. */
const LabelMode = {
  /** Lists them before the common diseases, those of the last drug first. */
  first: 1,
  /** Lists only them and the diseases typed by the user, or nothing if no drug has a label. */
  only: 2,
} as const

/** Returns the diseases that the user can select. `mode` is one of `LabelMode`, or 0 to ignore the labels. */
export function diseasesFor(mode: number, commonDiseases: DiseaseChip[], drugs: OrderDrug[]): DiseaseChip[] {
  const diseasesByDrug = drugs.map(labelledDiseases)
  if (mode === LabelMode.only) {
    const labelled = diseasesByDrug.flat()
    return labelled.length ? uniqueByName([...loadTypedDiseases(), ...labelled]) : []
  }
  const firstDiseases = mode === LabelMode.first ? diseasesByDrug.reverse().flat() : []
  return uniqueByName([...firstDiseases, ...commonDiseases, ...loadTypedDiseases()])
}

const FORBIDDEN_IN_DRUG_NAMES = /[ `~!#$^&*()={}':;,[\].<>/?@|《》！￥…（）—【】‘；：”“。，、？]/

/** Returns the reason why a drug can't be prescribed; undefined if it can. */
export function drugProblemOf({ drugName = '', number = 0, unit, spec }: OrderDrug): string | undefined {
  if (number < 1) return `${drugName}药品信息不完整，暂不支持开方`
  if (!drugName) return '药品信息不完整，暂不支持开方'
  if (FORBIDDEN_IN_DRUG_NAMES.test(drugName)) return `${drugName.trim()}药品名称不符合规范，暂不支持开方`
  if (!unit) return `${drugName}药品单位信息不完整，暂不支持开方`
  if (!/[\u4E00-\u9FFF]$/.test(unit)) return `${drugName}药品单位信息不符合规范，暂不支持开方`
  if (!spec) return `${drugName}药品规格信息不完整，暂不支持开方`
  return undefined
}
