import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/support/app'
import { openForm } from '../../../../tests/support/form'
import { toast } from '@/kit/toasts'
import { currentTabRoute, activePage } from '@/kit/pages'
import type { ChosenRecord, RecordForm } from '@/types/catalogueForms'
import { library_list } from '@/types/endpoints'

const PICKER = 'library/record/index'
const SEARCH = 'library/recordSearch/index'

const emptyForm = (): RecordForm => ({
  recordObj: undefined,
  recordVersionObj: undefined,
  starObjList: [],
  isUpdateTitle: false,
  musicList: [],
})
const artists = [{ starName: '林雾' }, { starName: '北岸四重奏' }]
const LIMITED_VERSION = '潮汐邮局（透明限定）'
const VERSION_OPTIONAL = { isCheckRecordVersion: 1 }
/** For forms with a single, optional field for a record or a version. */
const RECORD_OR_VERSION = { isCheckRecordVersion: 1, isSearch: 1 }
/** For forms that open the search page directly, to select a record of their artists. */
const RECORD_OF_ARTISTS = { isCheckRecord: 1, isSearch: 1, isVersion: 1 }

test.each([
  {
    selection: 'a record without a version, if the version is optional',
    path: PICKER,
    query: RECORD_OR_VERSION,
    taps: ['潮汐邮局'],
    expectedFields: {
      recordObj: { id: 1, title: '潮汐邮局' },
      recordVersionObj: undefined,
      starObjList: artists,
      isUpdateTitle: true,
    },
  },
  {
    selection: 'a version and its record',
    path: PICKER,
    query: RECORD_OR_VERSION,
    taps: ['潮汐邮局', LIMITED_VERSION],
    expectedFields: {
      recordObj: { title: LIMITED_VERSION, pid: 1 },
      recordVersionObj: { name: LIMITED_VERSION },
      starObjList: artists,
      isUpdateTitle: true,
    },
  },
  {
    selection: 'a record whose version was selected and deselected',
    path: PICKER,
    query: VERSION_OPTIONAL,
    taps: ['潮汐邮局', LIMITED_VERSION, LIMITED_VERSION],
    expectedFields: { recordObj: { id: 1 }, recordVersionObj: undefined },
  },
  {
    selection: 'a record and its first version, if a version is required',
    path: PICKER,
    query: {},
    taps: ['潮汐邮局'],
    expectedFields: {
      recordObj: { id: 1 },
      recordVersionObj: { name: '潮汐邮局' },
      starObjList: artists,
      isUpdateTitle: true,
    },
  },
  {
    selection: "a version found through the picker's search",
    path: PICKER,
    query: RECORD_OR_VERSION,
    taps: ['搜索唱片', '潮汐邮局', LIMITED_VERSION],
    expectedFields: {
      recordObj: { title: LIMITED_VERSION, pid: undefined },
      recordVersionObj: { name: LIMITED_VERSION },
      starObjList: artists,
      isUpdateTitle: true,
    },
  },
  {
    selection: 'a record and its songs, without its artists',
    path: SEARCH,
    query: RECORD_OF_ARTISTS,
    taps: ['潮汐邮局'],
    expectedFields: {
      recordObj: { id: 1 },
      starObjList: [],
      isUpdateTitle: false,
      musicList: { 0: { musicCode: '1', musicTime: expect.stringMatching(/^\d+:\d\d$/) } },
    },
  },
])('passes $selection to the form', async ({ path, query, taps, expectedFields }) => {
  const page = await openForm(emptyForm())
  await page.openPicker(path, query)
  for (const rowText of taps) await page.tapRow(rowText)
  expect(page.isFormActive()).toBe(false)
  await page.press('确认选择')
  expect(page.isFormActive()).toBe(true)
  expect(page.form).toMatchObject(expectedFields)
})

test('the picker without query parameters requires a record and a version, and leaves the form unchanged until both are selected', async () => {
  const page = await openForm(emptyForm())
  page.network.responses[library_list] = [
    { id: 5, pid: 0, title: '没有版本的唱片', pic: '', star: '', fieldMap: {}, version: [] },
  ]
  await page.openPicker(PICKER)
  await page.press('确认选择')
  expect(toast.value?.message).toBe('请选择唱片')
  await page.tapRow('没有版本的唱片')
  await page.press('确认选择')
  expect(toast.value?.message).toBe('请选择唱片版本')
  expect([page.isFormActive(), page.form]).toEqual([false, emptyForm()])
})

test("the picker starts with the form's record and version selected; deselecting the version leaves only the record", async () => {
  const page = await openForm(emptyForm())
  await page.openPicker(PICKER, RECORD_OR_VERSION)
  await page.tapRow('潮汐邮局')
  await page.tapRow(LIMITED_VERSION)
  await page.press('确认选择')
  const formRecord = { ...page.form.recordObj } as ChosenRecord

  await page.openPicker(PICKER, RECORD_OR_VERSION)
  const tickedTexts = () => page.app.findAll('.page:not(.covered) [aria-pressed="true"]').map((it) => it.text())
  expect(tickedTexts()).toEqual([expect.stringContaining('潮汐邮局/Tidal'), expect.stringContaining(LIMITED_VERSION)])
  page.form.isUpdateTitle = false
  await page.press('确认选择')
  expect([page.form.recordObj, page.form.isUpdateTitle]).toEqual([formRecord, false])

  await page.openPicker(PICKER, RECORD_OR_VERSION)
  await page.tapRow(LIMITED_VERSION)
  await page.press('确认选择')
  expect(page.form.recordObj).toMatchObject({ id: 1, title: '潮汐邮局' })
})

test('"不想选了" removes the record and its artists from the form, but keeps the artists of a form without a record', async () => {
  const star = { id: 1, starName: '林雾' }
  const page = await openForm({ ...emptyForm(), starObjList: [star] })
  await page.openPicker(PICKER, RECORD_OR_VERSION)
  await page.press('不想选了')
  expect([page.isFormActive(), page.form.starObjList]).toEqual([true, [star]])

  page.form.recordObj = { id: 1, title: '潮汐邮局' }
  await page.openPicker(PICKER, RECORD_OR_VERSION)
  await page.press('不想选了')
  expect(page.form).toMatchObject({ recordObj: undefined, starObjList: [] })
})

test("the search page finds only records of the form's artists if a form has opened it directly", async () => {
  const page = await openForm({
    ...emptyForm(),
    starObjList: [
      { id: 1, starName: '林雾' },
      { id: 2, starName: '沈沉舟' },
    ],
  })
  await page.openPicker(SEARCH, RECORD_OF_ARTISTS)
  expect(page.app.find('.page:not(.covered) h1').text()).toBe('选择唱片')
  await page.app.find('.page:not(.covered) input').setValue('没有这张唱片')
  await page.app.find('.page:not(.covered) form').trigger('submit')
  await page.rendered()
  expect(page.requestsTo(library_list).map(({ fields }) => [fields.starId, fields.search])).toEqual([
    ['[1,2]', undefined],
    ['[1,2]', '没有这张唱片'],
  ])
  expect(page.readText()).toContain('没有找到林雾、沈沉舟相关唱片')
  expect(page.readText()).toContain('+添加唱片')
  expect(page.readText()).not.toContain('确认选择')
})

test("the search page of the picker first lists records of the form's artists, but searches all records", async () => {
  const page = await openForm({ ...emptyForm(), starObjList: [{ id: 1, starName: '林雾' }] })
  await page.openPicker(PICKER, VERSION_OPTIONAL)
  await page.tap('搜索唱片')
  await page.app.find('.page:not(.covered) input').setValue('没有这张唱片')
  await page.app.find('.page:not(.covered) form').trigger('submit')
  await page.rendered()
  // Requests of the picker, of the search page before the search, and of the search.
  expect(page.requestsTo(library_list).map(({ fields }) => fields.starId)).toEqual([undefined, '[1]', undefined])
  expect(page.readText()).toContain('没有找到相关唱片')
})

test.each([PICKER, SEARCH, 'library/artists/index', 'library/artistsSearch/index'])(
  '%s, reloaded without its form, asks the user to start from the form, and back opens the current tab',
  async (path) => {
    const page = await openApp(path)
    expect(page.readText()).toContain('请从需要填写的页面重新进入')
    expect(page.readText()).not.toContain('确认选择')
    await page.press('返回')
    expect(activePage.value?.route).toBe(currentTabRoute.value)
  },
)
