import { expect, test } from 'vitest'
import { bank, mArea } from './settlementCodes'

test('contains all banks, provinces and cities, including irregular codes', () => {
  const banks = bank()
  expect(banks).toHaveLength(28)
  expect(banks[10]).toEqual({ code: '03134402', name: '平安银行' })

  const provinces = mArea()
  const cities = provinces.flatMap((it) => it.children)
  expect([provinces.length, cities.length, new Set(cities.map((it) => it.value)).size]).toEqual([34, 378, 378])
  expect(provinces.slice(-3).map((it) => it.value)).toEqual(['2003', '2001', '2002'])
  expect(provinces[2]).toMatchObject({ value: '0013', label: '河北省' })

  const codes = Object.fromEntries(cities.map((it) => [it.label, it.value]))
  expect(codes).toMatchObject({
    石家庄: '1301',
    北京市: '1100',
    马鞍山: '3412',
    铜陵: '3414',
    宿州: '3418',
    吉首: '4331',
    樟木口岸: '5424',
    海东: '6302',
    海北: '6322',
    黄南: '6323',
    海南: '6325',
    海西: '6328',
    香港特别行政区: '9901',
  })
})

test("changing a returned list doesn't affect other callers", () => {
  mArea()[0]!.children.pop()
  expect(mArea()[0]!.children).toHaveLength(1)
})
