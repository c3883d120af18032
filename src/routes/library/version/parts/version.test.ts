import { expect, test } from 'vitest'
import { companyDataSheet, versionDataSheet, type DataSheet } from './version'

const itemsJson = (...names: string[]) => JSON.stringify(names.map((dictName, id) => ({ id, dictName })))
const rowTexts = ({ rows }: DataSheet) => Object.fromEntries(rows.map((row) => [row.name, row.text]))

test('the version data contain size, speed and weight only for vinyl', () => {
  const fields = { record_size: itemsJson('12英寸'), record_speed: itemsJson('45转'), record_weight: '180克/G' }
  const vinyl = { 黑胶唱片尺寸: '12英寸', 黑胶唱片转速: '45转', 黑胶唱片重量: '180克/G' }
  expect(
    rowTexts(versionDataSheet({ fieldMap: { ...fields, album_properties: itemsJson('数字专辑', '黑胶EP') } })),
  ).toMatchObject(vinyl)
  const cd = rowTexts(versionDataSheet({ fieldMap: { ...fields, album_properties: itemsJson('CD唱片') } }))
  for (const name of Object.keys(vinyl)) expect(cd).not.toHaveProperty(name)
})

test('the version data show each code, and the company data each company, on its own line', () => {
  const version = { fieldMap: { catalog_code: 'SW-1、SW-2', publisher: '南窗唱片、Harbour' } }
  expect(rowTexts(versionDataSheet(version))).toMatchObject({ Catalog编码: 'SW-1\nSW-2', ISBN编号: '' })
  expect(rowTexts(companyDataSheet(version))).toMatchObject({ 版本发行公司: '南窗唱片\nHarbour' })
})
