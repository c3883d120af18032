import { config } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { toFieldMap } from '../../../../server/catalogue/templates'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { parseFields } from '../../../catalogue/entryCodec'
import { toast } from '../../../kit/toasts'
import { activePage } from '../../../kit/pages'
import { ignoreSecondTaps } from '../../../kit/secondTaps'
import type { CmsContentField } from '../../../types/contributions'
import { library_info, library_save } from '../../../types/endpoints'
import { createVersionDictionaryLoader, hasAllData, versionFields } from './parts/versionFields'

const ROUTE = 'myPost/version/index'
/** Sample version with the format vinyl. */
const VINYL_ID = 201
// Use real transitions: the dictionary sheet emits its selection only after the closing transition.
config.global.stubs = { transition: false }

test('changing the format from vinyl to CD clears the vinyl data, unless the sheet is cancelled', async () => {
  const connection = connect()
  signInUser()
  const { app, readText, press } = await openAppWith(connection, ROUTE, { id: VINYL_ID, isUpdateEdit: true })
  expect(readText()).toMatch(/Official or Unofficial\s*Yes/)
  const dataSheetText = () => app.find('.sheet[aria-label="版本数据"]').text()
  async function chooseCd() {
    await press(/^版本数据/)
    await press(/^版本属性/)
    await press('黑胶唱片LP')
    await press('CD唱片')
    await press('确认', '.sheet[aria-label="版本属性"]')
    await vi.waitUntil(() => !dataSheetText().includes('黑胶唱片尺寸'))
  }
  await chooseCd()
  await press('取消', '.sheet[aria-label="版本数据"]')
  await press(/^版本数据/)
  expect(dataSheetText()).toContain('黑胶唱片尺寸')
  await chooseCd()
  await press('确认', '.sheet[aria-label="版本数据"]')

  await press('提交修改')
  await app.find('textarea').setValue('是CD')
  await press('确认', '.sheet[aria-label="修改说明"]')
  await press('提交修改')
  expect(toast.value?.message).toBe('修改成功')
  const [draft] = connection.requestsTo(library_save) as unknown as { fields: { fieldList: CmsContentField[] } }[]
  const fieldsBefore = (await callServer('GET', library_info, { id: VINYL_ID })).fieldMap!
  expect(toFieldMap(draft!.fields.fieldList)).toMatchObject({
    album_properties: expect.stringContaining('CD唱片') as string,
    record_size: '[]',
    record_speed: '[]',
    record_weight: '',
    record_quantity: fieldsBefore.record_quantity,
    package_weight: fieldsBefore.package_weight,
  })
})

test('the version data of vinyl is incomplete without the vinyl size; other formats need no size', async () => {
  connect()
  const response = await createVersionDictionaryLoader()()
  if (!response.ok) throw new Error(response.reason)
  const dictionaries = response.data!
  const { fieldMap } = await callServer('GET', library_info, { id: VINYL_ID })
  // The sample has no ISBN. Users may type a weight without a digit before the decimal point.
  const completeFields = { ...fieldMap, ISBN_code: '封底:1', package_weight: '.5千克/KG' }
  const vinyl = parseFields(versionFields(dictionaries), completeFields)
  const cd = { ...vinyl, album_properties: dictionaries.album_properties.filter((it) => it.dictName === 'CD唱片') }
  expect(hasAllData(vinyl)).toBe(true)
  expect(hasAllData({ ...vinyl, record_size: [] })).toBe(false)
  expect(hasAllData({ ...cd, record_size: [] })).toBe(true)
})

test("a double tap on the delete button of a song doesn't delete the next song", async () => {
  const { app } = await openAppWith(connect(), ROUTE, { recordId: 1 })
  ignoreSecondTaps()
  const songs = () => app.findAll('.editable-rows li').map((it) => it.text())
  const songsBefore = songs()
  const touch = { detail: 1, clientX: 300, clientY: 500 }
  const tapDelete = () => app.find('[aria-label="删除歌曲 2"]').trigger('click', touch)
  await tapDelete()
  await tapDelete()
  expect(songs()).toHaveLength(songsBefore.length - 1)
})

test('selecting another record replaces the songs; selecting the same one again keeps the edits', async () => {
  const { app, press, rendered } = await openAppWith(connect(), ROUTE, { recordId: 1 })
  const songs = () => app.findAll('.editable-rows li').map((it) => it.text())
  /** Selects a record with a single song of the same name, as the record picker does. */
  async function chooseRecord(id: number, name: string) {
    const musicList = [{ musicCode: 'B1', musicName: name }]
    Object.assign(activePage.value!.exposed!, { recordObj: { id, title: name }, musicList })
    await rendered()
  }
  await chooseRecord(2, '汽笛')
  expect(songs()).toEqual(['B1、汽笛'])
  await press('修改歌曲 1')
  await app.find('.sheet input').setValue('A1')
  await press('确认')
  await chooseRecord(2, '汽笛')
  expect(songs()).toEqual(['A1、汽笛'])
  await chooseRecord(3, '雾号')
  expect(songs()).toEqual(['B1、雾号'])
})
