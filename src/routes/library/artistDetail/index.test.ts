import { expect, test } from 'vitest'
import { toast } from '@/kit/toasts'
import { activePage, goBack, openPage } from '@/kit/pages'
import { ArtistReviewState } from '@/types/contributions'
import { library_all, shop_products, singer_info } from '@/types/endpoints'
import { dictItem } from '../../../../server/catalogue/dictionaries'
import { connect, openApp, openAppWith } from '../../../../tests/support/app'

const PAGE = 'library/artistDetail/index'
/** Artist "林雾" in the sample data. */
const LIN_WU_ID = 501

const createArtist = (fields: object = {}, fieldMap: object = {}) => ({
  id: 1,
  starName: '无名',
  pic: '',
  imgUrl: '',
  brief: '',
  state: ArtistReviewState.accepted,
  fieldMap,
  ...fields,
})
/** Value of `fieldMap` for an artist with these linked artists. */
const linkedArtistFields = (...names: (string | undefined)[]) => ({
  associated_information: JSON.stringify(names.map((starName, id) => ({ id, pic: '', starName }))),
})

test('filters releases by category, and keeps the category when the user returns from a linked artist', async () => {
  const { readText, press, requestsTo, rendered } = await openApp(PAGE, { id: LIN_WU_ID })
  /** The same endpoint returns the unofficial releases, but without `orderField`. */
  const lastReleasesQuery = () =>
    requestsTo(library_all)
      .filter(({ fields }) => fields.orderField)
      .at(-1)!.fields
  const categoryFilter = (name: string) =>
    JSON.stringify([{ type: 'Issue_date' }, { type: 'record_category', value: dictItem('record_category', name).id }])
  expect(readText()).toContain('潮汐邮局')
  await press('EP与单曲')
  expect(lastReleasesQuery()).toEqual({
    starId: '["501"]',
    orderField: 'Issue_date',
    isFailed: '1',
    selectTypeList: categoryFilter('EP与单曲'),
  })
  expect(readText()).toContain('未寄出的夏天')
  expect(readText()).not.toContain('山间小站')

  await press('半夏Banxia')
  expect(activePage.value?.query).toEqual({ id: '533' })
  expect(lastReleasesQuery()).toMatchObject({ starId: '["533"]', selectTypeList: categoryFilter('专辑') })
  goBack()
  await rendered()
  expect(readText()).toContain('未寄出的夏天')
})

test("shows an error instead of the previous category's releases when loading fails", async () => {
  const { readText, press, network } = await openApp(PAGE, { id: LIN_WU_ID })
  network.isDown = true
  await press('现场录音')
  expect(readText()).not.toContain('山间小站')
  expect(readText()).toContain('加载失败')
  network.isDown = false
  await press('重试')
  expect(readText()).toContain('暂无发行')
})

test.each([
  ['four linked artists', linkedArtistFields('甲', '乙', '丙', '丁'), ['甲', '乙', '丙'], ['甲', '乙', '丙', '丁']],
  ['old data, in which the first artist has no name', linkedArtistFields(undefined, '乙'), [], []],
  ['no linked artists', {}, [], []],
])(
  'shows up to three linked artists, and all of them on the page behind "更多": %s',
  async (_, fieldMap, firstNames, allNames) => {
    const server = connect()
    server.network.responses[singer_info] = createArtist({}, fieldMap)
    const { app, rendered } = await openAppWith(server, PAGE, { id: 1 })
    const names = () => app.findAll('.page:not(.covered) .artist').map((it) => it.text())
    expect(names()).toEqual(firstNames)
    openPage('library/groupList/index', { id: 1 })
    await rendered()
    expect(names()).toEqual(allNames)
  },
)

test('copies the address of a website without its label on a tap, and an account name on a long press', async () => {
  const { press, app } = await openApp(PAGE, { id: LIN_WU_ID })
  await press('复制 官方网站：https://linwu.example')
  expect(await navigator.clipboard.readText()).toBe('https://linwu.example')
  expect(toast.value?.message).toBe('复制成功')
  // Phones fire `contextmenu` on a long press.
  await app.find('[aria-label="复制 @林雾"]').trigger('contextmenu')
  expect(await navigator.clipboard.readText()).toBe('@林雾')
})

test('shows an artist with missing fields, and HTML in the description as plain text', async () => {
  const server = connect()
  Object.assign(server.network.responses, {
    [singer_info]: createArtist({ brief: '<b>第一行</b>\n&amp;' }),
    [library_all]: [],
    [shop_products]: [],
  })
  const { app, readText } = await openAppWith(server, PAGE, { id: 1 })
  expect(readText()).toContain('<b>第一行</b>\n&amp;')
  expect(readText()).toContain('暂无发行')
  // The line with the contributors and the picture carousel are hidden.
  expect(readText()).not.toMatch(/undefined|创建/)
  expect(app.find('.stage').exists()).toBe(false)
})

test("doesn't open the form for editing an artist whose last change is under review", async () => {
  const { app, network, rendered } = await openApp(PAGE, { id: LIN_WU_ID })
  network.responses[singer_info] = { state: ArtistReviewState.waiting }
  await app.find('.page:not(.covered) [alt="修改"]').trigger('click')
  await rendered()
  expect(toast.value?.message).toBe('该艺术家正在审核中，无法修改')
  expect(activePage.value?.route).toBe(PAGE)
})
