import { call, type Outcome } from '@/kit/http'
import type { Id } from '@/types/account'
import { api_lakala_bank, api_lakala_bank_area } from '@/types/endpoints'
import type { SettlementFormFields } from '@/types/onboarding'
import type { CodeNode } from '@/types/region'

export interface PickerRow {
  code: Id
  name: string
  isChosen: boolean
  /** Form fields that the selection sets. */
  formFields: Partial<SettlementFormFields>
}
type Form = Partial<SettlementFormFields>

interface Picker {
  title: string
  /** The server filters the list by the search text; otherwise the page does. */
  isSearchedByServer?: true
  loadRows: (form: Form, text: string) => Promise<Outcome<PickerRow[]>>
}

const isSameId = (one?: Id, other?: Id) => one !== undefined && String(one) === String(other)
/** A branch belongs to a region, so changing the region clears it. */
const emptyBranch = { bankName: '', bankCode: '', clearingCode: '' }

async function loadAreas(rowsIn: (provinces: CodeNode[]) => PickerRow[]): Promise<Outcome<PickerRow[]>> {
  const response = await call('GET', api_lakala_bank_area)
  return response.ok ? { ok: true, data: rowsIn(response.data ?? []) } : response
}

export const pickers: Record<'province' | 'city' | 'bank', Picker> = {
  province: {
    title: '选择银行所在省份',
    loadRows: ({ cardIds = [] }) =>
      loadAreas((provinces) =>
        provinces.map(({ code, name, children = [] }) => ({
          code,
          name,
          isChosen: isSameId(cardIds[0], code),
          formFields: { cardAddress: [name], cardIds: [code], isShowCity: children.length > 0, ...emptyBranch },
        })),
      ),
  },
  city: {
    title: '选择银行所在地区',
    loadRows: ({ cardIds: [province, city] = [], cardAddress: [provinceName = ''] = [] }) =>
      loadAreas((provinces) => {
        const cities = provinces.find(({ code }) => isSameId(province, code))?.children ?? []
        return cities.map(({ code, name }) => ({
          code,
          name,
          isChosen: isSameId(city, code),
          formFields: { cardAddress: [provinceName, name], cardIds: [province!, code], ...emptyBranch },
        }))
      }),
  },
  bank: {
    title: '开户银行',
    isSearchedByServer: true,
    async loadRows({ cardIds = [], settleAuthId, bankCode }, bankName) {
      // A province without cities contains the branches itself.
      const response = await call('GET', api_lakala_bank, {
        parent: cardIds.at(-1),
        platformId: settleAuthId,
        bankName,
      })
      if (!response.ok) return response
      const rows = (response.data ?? []).map(({ branchBankNo: code, branchBankName: name, clearNo: clearingCode }) => ({
        code,
        name,
        isChosen: isSameId(bankCode, code),
        formFields: { bankName: name, bankCode: code, clearingCode },
      }))
      return { ok: true, data: rows }
    },
  },
}
