import { expect, test } from 'vitest'
import { bank, mArea } from './settlementCodes'

test('contains all banks with their codes', () => {
  const banks = bank()
  expect(banks).toHaveLength(28)
  expect(banks[10]).toEqual({ code: '03134402', name: '平安银行' })
})

test('contains all provinces and cities, and gives each city a code of its own', () => {
  const provinces = mArea()
  expect(provinces).toHaveLength(34)
  expect(provinces.slice(-3).map((it) => it.value)).toEqual(['2003', '2001', '2002'])
  expect(provinces[2]).toMatchObject({ value: '0013', label: '河北省' })

  const cities = provinces.flatMap((it) => it.children)
  expect(cities).toHaveLength(378)
  expect(new Set(cities.map((it) => it.value)).size).toBe(378)
  const codeByCity = Object.fromEntries(cities.map((it) => [it.label, it.value]))
  expect(codeByCity).toMatchObject({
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

test('callers can change the list of provinces without affecting other callers', () => {
  const [beijing] = mArea()
  beijing!.children.pop()
  expect(mArea()[0]!.children).toHaveLength(1)
})
