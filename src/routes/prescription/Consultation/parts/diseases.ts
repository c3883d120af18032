/** Which diseases a buyer can choose, and what the drugs of an order must say of themselves to be prescribed. */
import { getStorage, setStorage } from '@/kit/storage'
import type { DiseaseChip, OrderDrug } from '@/types/pharmacy'

export const MOST = 2

const unique = (chips: DiseaseChip[]) =>
  chips.filter(({ name }, index) => chips.findIndex((it) => it.name === name) === index)
const labelsOf = ({ label }: OrderDrug) =>
  label ? label.split(',').map((name): DiseaseChip => ({ name, id: '' })) : []

/** What the user has typed at earlier times. */
const typedBefore = () => getStorage('diagnosis') || []
export const remember = (disease: DiseaseChip) =>
  setStorage('diagnosis', [...typedBefore(), { ...disease, active: false }])

/**
 * The diseases to choose from. By the operator's setting the drugs' own labels stay away (0), lead (1), or stand alone with
 * what the user has typed (2): then there is nothing to choose where no drug has any.
 */
export function diseasesFor(mode: number, known: DiseaseChip[], drugs: OrderDrug[]): DiseaseChip[] {
  const labels = drugs.map(labelsOf)
  if (mode === 2) return labels.flat().length ? unique([...typedBefore(), ...labels.flat()]) : []
  return unique([...(mode === 1 ? labels.reverse().flat() : []), ...known, ...typedBefore()])
}

const FORBIDDEN = /[ `~!#$^&*()={}':;,[\].<>/?@|《》！￥…（）—【】‘；：”“。，、？]/

/** Why a drug can't be prescribed. */
export function faultOf({ drugName = '', number = 0, unit, spec }: OrderDrug): string | undefined {
  if (number < 1) return `${drugName}药品信息不完整，暂不支持开方`
  if (!drugName) return '药品信息不完整，暂不支持开方'
  if (FORBIDDEN.test(drugName)) return `${drugName.trim()}药品名称不符合规范，暂不支持开方`
  if (!unit) return `${drugName}药品单位信息不完整，暂不支持开方`
  if (!/[\u4E00-\u9FFF]$/.test(unit)) return `${drugName}药品单位信息不符合规范，暂不支持开方`
  if (!spec) return `${drugName}药品规格信息不完整，暂不支持开方`
  return undefined
}
