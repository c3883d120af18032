import { useCascaderAreaData } from '@vant/area-data'
import type { BankBranch } from '../../src/types/onboarding'
import type { CodeNode } from '../../src/types/region'
import { bank, mArea } from '../../src/utils/settlementCodes'

type Area = ReturnType<typeof useCascaderAreaData>[number]
const toCodeNodes = (areas: Area[]): CodeNode[] =>
  areas.map(({ text, value, children = [] }) => ({ name: text, code: Number(value), children: toCodeNodes(children) }))

/** Provinces, cities and districts for the address of a seller. */
export const addressAreas = toCodeNodes(useCascaderAreaData())

/** The only region whose bank branches belong to the whole region and not to its cities. */
const REGION_WITHOUT_CITIES = '香港特别行政区'
/** Provinces and cities with bank branches. */
export const bankAreas: CodeNode[] = mArea().map(({ label, value, children }) => ({
  name: label,
  code: value,
  children: label === REGION_WITHOUT_CITIES ? [] : children.map((city) => ({ name: city.label, code: city.value })),
}))

const categories = {
  一般类: ['百货商店', '音像制品', '图书文具', '乐器', '二手商品'],
  餐饮类: ['咖啡与茶饮', '酒吧与现场演出'],
  民生类: ['超市', '便利店'],
  线上服务类: ['数字音乐', '票务'],
}
export const merchantCategories: CodeNode[] = Object.entries(categories).map(([name, subcategories], index) => ({
  name,
  code: String(5300 + index * 100),
  children: subcategories.map((subcategory, childIndex) => ({
    name: subcategory,
    code: String(5301 + index * 100 + childIndex),
  })),
}))

const branchNames = ['分行营业部', '城东支行', '人民路支行']

/** Returns the bank branches in a city, or in a province without cities, filtered by name. */
export function branchesIn(areaCode: string, name: string): BankBranch[] {
  const area = bankAreas
    .flatMap((it) => (it.children?.length ? it.children : [it]))
    .find(({ code }) => String(code) === areaCode)
  if (!area) return []
  const branches = bank().flatMap((it) =>
    branchNames.map((branchName, index) => ({
      branchBankNo: `${it.code}${areaCode.padStart(4, '0')}${index + 101}`,
      branchBankName: `${it.name}${area.name}${branchName}`,
      clearNo: `${it.code}${areaCode.padStart(4, '0')}`,
    })),
  )
  return branches.filter(({ branchBankName }) => branchBankName.includes(name))
}
