import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { showWidget } from '../../tests/support/widget'
import { area_list } from '@/types/endpoints'
import type { CodeNode } from '@/types/region'
import PickerAddress from './PickerAddress.vue'

const createRegion = (name: string, code: string, children?: CodeNode[]): CodeNode => ({ name, code, children })
/** 东莞市 has no districts. */
const regions = [
  createRegion('浙江省', '33', [
    createRegion('杭州市', '3301', [createRegion('上城区', '330102'), createRegion('西湖区', '330106')]),
    createRegion('宁波市', '3302', [createRegion('海曙区', '330203')]),
  ]),
  createRegion('广东省', '44', [
    createRegion('东莞市', '4419'),
    createRegion('深圳市', '4403', [createRegion('南山区', '440305')]),
  ]),
]

/** Opens the picker, taps entries of its wheels and confirms. Returns the emitted region. */
async function chooseRegion(props: Record<string, unknown>, tappedNames: string[]) {
  const picker = await showWidget(PickerAddress, props, '所在地区')
  await picker.open()
  for (const name of tappedNames) await picker.press(name)
  await picker.press('确认')
  return picker.payloads('change')?.at(-1)
}

test.each([
  [
    'the first city and district after changing the province',
    {},
    ['宁波市', '广东省', '浙江省'],
    { index: [0, 0, 0], data: ['浙江省 ', '杭州市 ', '上城区 '], ids: ['33', '3301', '330102'] },
  ],
  [
    'another district of the initial city',
    {},
    ['西湖区'],
    { index: [0, 0, 1], data: ['浙江省 ', '杭州市 ', '西湖区 '], ids: ['33', '3301', '330106'] },
  ],
  ['a city without districts', {}, ['广东省'], { index: [1, 0, 0], data: ['广东省 ', '东莞市 '], ids: ['44', '4419'] }],
  [
    'a province and a city, if there are only two wheels',
    { arrayLength: 2 },
    ['宁波市'],
    { index: [0, 1], data: ['浙江省 ', '宁波市 '], ids: ['33', '3302'] },
  ],
  [
    'a whole province, if 全部 is the first entry of every wheel',
    { allLabel: '全部' },
    ['广东省'],
    { index: [2, 0, 0], data: ['广东省 '], ids: ['44'] },
  ],
])('emits the selected region: %s', async (_, props, tappedNames, region) => {
  expect(await chooseRegion({ ...props, arrayList: regions }, tappedNames)).toEqual(region)
})

test('requests the regions again when reopened after a failure; later pickers use the stored regions', async () => {
  const pickerNumber = ref(0)
  const onChange = vi.fn()
  const page = await showWidget({
    render: () => pickerNumber.value > 0 && h(PickerAddress, { key: pickerNumber.value, onChange }, () => '所在地区'),
  })
  const openNewPicker = async () => {
    pickerNumber.value++
    await page.settled()
    await page.open()
    await page.settled()
  }
  page.network.isDown = true
  await openNewPicker()
  await page.press('确认')
  expect(onChange).not.toHaveBeenCalled()

  page.network.isDown = false
  await page.open()
  await page.settled()
  const requestCount = page.requestsTo(area_list).length
  await openNewPicker()
  await page.press('确认')
  expect(onChange).toHaveBeenCalledWith({
    index: [0, 0, 0],
    data: ['北京市 ', '北京市 ', '东城区 '],
    ids: ['110000', '110100', '110101'],
  })
  expect(page.requestsTo(area_list)).toHaveLength(requestCount)
})
