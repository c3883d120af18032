/** Disease options of the consultation form, and validation of the order's drugs. */
import { getStorage, setStorage } from '@/kit/storage'
import type { DiseaseChip, OrderDrug } from '@/types/pharmacy'

export const MAX_DISEASES = 2

const uniqueByName = (chips: DiseaseChip[]) =>
  chips.filter(({ name }, index) => chips.findIndex((it) => it.name === name) === index)
const labelledDiseases = ({ label }: OrderDrug) =>
  label ? label.split(',').map((name): DiseaseChip => ({ name, id: '' })) : []

const typedDiseases = () => getStorage('diagnosis') || []
export const rememberDisease = (disease: DiseaseChip) =>
  setStorage('diagnosis', [...typedDiseases(), { ...disease, active: false }])

/**
 * Returns the disease options. `mode` is the operator's setting for the diseases on the drugs' labels: 0 ignores them,
 * 1 lists them first, 2 shows only them and the user's own entries, or nothing if no drug has any.
 */
export function diseasesFor(mode: number, commonDiseases: DiseaseChip[], drugs: OrderDrug[]): DiseaseChip[] {
  const labels = drugs.map(labelledDiseases)
  if (mode === 2) return labels.flat().length ? uniqueByName([...typedDiseases(), ...labels.flat()]) : []
  return uniqueByName([...(mode === 1 ? labels.reverse().flat() : []), ...commonDiseases, ...typedDiseases()])
}

const FORBIDDEN_CHARACTERS = /[ `~!#$^&*()={}':;,[\].<>/?@|《》！￥…（）—【】‘；：”“。，、？]/

/** Returns the reason why a drug can't be prescribed. */
export function faultOf({ drugName = '', number = 0, unit, spec }: OrderDrug): string | undefined {
  if (number < 1) return `${drugName}药品信息不完整，暂不支持开方`
  if (!drugName) return '药品信息不完整，暂不支持开方'
  if (FORBIDDEN_CHARACTERS.test(drugName)) return `${drugName.trim()}药品名称不符合规范，暂不支持开方`
  if (!unit) return `${drugName}药品单位信息不完整，暂不支持开方`
  if (!/[\u4E00-\u9FFF]$/.test(unit)) return `${drugName}药品单位信息不符合规范，暂不支持开方`
  if (!spec) return `${drugName}药品规格信息不完整，暂不支持开方`
  return undefined
}
