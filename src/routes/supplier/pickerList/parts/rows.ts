import { call, type Outcome } from '@/kit/http'
import type { Id } from '@/types/account'
import { api_lakala_bank, api_lakala_bank_area } from '@/types/endpoints'
import type { SettlementHolder } from '@/types/onboarding'
import type { AreaNode } from '@/types/region'

export interface Row {
  code: Id
  name: string
  isChosen: boolean
  /** Form fields that the selection sets. */
  choice: Partial<SettlementHolder>
}
type Form = Partial<SettlementHolder>

interface Kind {
  title: string
  /** The server filters the list by the search text; otherwise the page does. */
  searches?: true
  loadRows: (form: Form, text: string) => Promise<Outcome<Row[]>>
}

const isSame = (one?: Id, other?: Id) => one !== undefined && String(one) === String(other)
/** A branch belongs to a region, so changing the region clears it. */
const noBranch = { bankName: '', bankCode: '', clearingCode: '' }

async function loadAreas(rowsIn: (provinces: AreaNode[]) => Row[]): Promise<Outcome<Row[]>> {
  const answer = await call('GET', api_lakala_bank_area)
  return answer.ok ? { ok: true, data: rowsIn(answer.data ?? []) } : answer
}

export const rowsOf: Record<'province' | 'city' | 'bank', Kind> = {
  province: {
    title: '选择银行所在省份',
    loadRows: ({ cardIds = [] }) =>
      loadAreas((provinces) =>
        provinces.map(({ code, name, children = [] }) => ({
          code,
          name,
          isChosen: isSame(cardIds[0], code),
          choice: { cardAddress: [name], cardIds: [code], isShowCity: children.length > 0, ...noBranch },
        })),
      ),
  },
  city: {
    title: '选择银行所在地区',
    loadRows: ({ cardIds: [province, city] = [], cardAddress: [provinceName = ''] = [] }) =>
      loadAreas((provinces) => {
        const cities = provinces.find(({ code }) => isSame(province, code))?.children ?? []
        return cities.map(({ code, name }) => ({
          code,
          name,
          isChosen: isSame(city, code),
          choice: { cardAddress: [provinceName, name], cardIds: [province!, code], ...noBranch },
        }))
      }),
  },
  bank: {
    title: '开户银行',
    searches: true,
    async loadRows({ cardIds = [], settleAuthId, bankCode }, bankName) {
      // A province without cities contains the branches itself.
      const answer = await call('GET', api_lakala_bank, { parent: cardIds.at(-1), platformId: settleAuthId, bankName })
      if (!answer.ok) return answer
      const rows = (answer.data ?? []).map(({ branchBankNo: code, branchBankName: name, clearNo: clearingCode }) => ({
        code,
        name,
        isChosen: isSame(bankCode, code),
        choice: { bankName: name, bankCode: code, clearingCode },
      }))
      return { ok: true, data: rows }
    },
  },
}
