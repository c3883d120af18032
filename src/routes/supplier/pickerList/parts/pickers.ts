import { call, type Outcome } from '@/kit/http'
import type { Id } from '@/types/account'
import { api_lakala_bank, api_lakala_bank_area } from '@/types/endpoints'
import type { SettlementFormFields } from '@/types/onboarding'
import type { CodeNode } from '@/types/region'

export interface PickerRow {
  code: Id
  name: string
  isCurrentValue: boolean
  /** Form fields that are set when the user selects the row. */
  formFields: Partial<SettlementFormFields>
}
type Form = Partial<SettlementFormFields>

interface Picker {
  title: string
  /** The server filters the list by the search text; otherwise the page does. */
  isSearchedByServer?: true
  loadRows: (form: Form, searchText: string) => Promise<Outcome<PickerRow[]>>
}

const isSameId = (one?: Id, other?: Id) => one !== undefined && String(one) === String(other)
/** Clears the selected branch, which belongs to the previous region. */
const emptyBranch = { bankName: '', bankCode: '', clearingCode: '' }

async function loadRegionRows(toRows: (provinces: CodeNode[]) => PickerRow[]): Promise<Outcome<PickerRow[]>> {
  const response = await call('GET', api_lakala_bank_area)
  return response.ok ? { ok: true, data: toRows(response.data ?? []) } : response
}

export const pickers: Record<'province' | 'city' | 'bank', Picker> = {
  province: {
    title: '选择银行所在省份',
    loadRows: ({ cardIds = [] }) =>
      loadRegionRows((provinces) =>
        provinces.map(({ code, name, children = [] }) => ({
          code,
          name,
          isCurrentValue: isSameId(cardIds[0], code),
          formFields: { cardAddress: [name], cardIds: [code], isShowCity: children.length > 0, ...emptyBranch },
        })),
      ),
  },
  city: {
    title: '选择银行所在地区',
    loadRows: ({ cardIds: [provinceCode, cityCode] = [], cardAddress: [provinceName = ''] = [] }) =>
      loadRegionRows((provinces) => {
        const cities = provinces.find(({ code }) => isSameId(provinceCode, code))?.children ?? []
        return cities.map(({ code, name }) => ({
          code,
          name,
          isCurrentValue: isSameId(cityCode, code),
          formFields: { cardAddress: [provinceName, name], cardIds: [provinceCode!, code], ...emptyBranch },
        }))
      }),
  },
  bank: {
    title: '开户银行',
    isSearchedByServer: true,
    async loadRows({ cardIds = [], settleAuthId, bankCode }, bankName) {
      // Branches belong to a city, or to a province without cities.
      const response = await call('GET', api_lakala_bank, {
        parent: cardIds.at(-1),
        platformId: settleAuthId,
        bankName,
      })
      if (!response.ok) return response
      const rows = (response.data ?? []).map(({ branchBankNo: code, branchBankName: name, clearNo: clearingCode }) => ({
        code,
        name,
        isCurrentValue: isSameId(bankCode, code),
        formFields: { bankName: name, bankCode: code, clearingCode },
      }))
      return { ok: true, data: rows }
    },
  },
}
