import { expect, test } from 'vitest'
import { companyDataSheet, versionDataSheet, type DataSheet } from './version'

const items = (...names: string[]) => JSON.stringify(names.map((dictName, id) => ({ id, dictName })))
const rowTexts = ({ rows }: DataSheet) => Object.fromEntries(rows.map((row) => [row.name, row.text]))

test('shows size, speed and weight only for vinyl', () => {
  const fields = { record_size: items('12英寸'), record_speed: items('45转'), record_weight: '180克/G' }
  const vinyl = { 黑胶唱片尺寸: '12英寸', 黑胶唱片转速: '45转', 黑胶唱片重量: '180克/G' }
  expect(
    rowTexts(versionDataSheet({ fieldMap: { ...fields, album_properties: items('数字专辑', '黑胶EP') } })),
  ).toMatchObject(vinyl)
  const disc = rowTexts(versionDataSheet({ fieldMap: { ...fields, album_properties: items('CD唱片') } }))
  for (const name of Object.keys(vinyl)) expect(disc).not.toHaveProperty(name)
})

test('shows each code and each company on its own line', () => {
  const version = { fieldMap: { catalog_code: 'SW-1、SW-2', publisher: '南窗唱片、Harbour' } }
  expect(rowTexts(versionDataSheet(version))).toMatchObject({ Catalog编码: 'SW-1\nSW-2', ISBN编号: '' })
  expect(rowTexts(companyDataSheet(version))).toMatchObject({ 版本发行公司: '南窗唱片\nHarbour' })
})
