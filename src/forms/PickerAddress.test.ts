import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { showWidget } from '../../tests/support/widget'
import { area_list } from '@/types/endpoints'
import type { CodeNode } from '@/types/region'
import PickerAddress from './PickerAddress.vue'

const createArea = (name: string, code: string, children?: CodeNode[]): CodeNode => ({ name, code, children })
/** 东莞市 has no districts. */
const areas = [
  createArea('浙江省', '33', [
    createArea('杭州市', '3301', [createArea('上城区', '330102'), createArea('西湖区', '330106')]),
    createArea('宁波市', '3302', [createArea('海曙区', '330203')]),
  ]),
  createArea('广东省', '44', [
    createArea('东莞市', '4419'),
    createArea('深圳市', '4403', [createArea('南山区', '440305')]),
  ]),
]

async function chooseRegion(props: Record<string, unknown>, ...turns: string[]) {
  const picker = await showWidget(PickerAddress, props, '所在地区')
  await picker.open()
  for (const name of turns) await picker.press(name)
  await picker.press('确认')
  return picker.payloads('change')?.at(-1)
}

test.each([
  [
    'changing the province resets city and district',
    {},
    ['宁波市', '广东省', '浙江省'],
    { index: [0, 0, 0], data: ['浙江省 ', '杭州市 ', '上城区 '], ids: ['33', '3301', '330102'] },
  ],
  [
    'a district of the first city',
    {},
    ['西湖区'],
    { index: [0, 0, 1], data: ['浙江省 ', '杭州市 ', '西湖区 '], ids: ['33', '3301', '330106'] },
  ],
  [
    'a city that has no districts',
    {},
    ['广东省'],
    { index: [1, 0, 0], data: ['广东省 ', '东莞市 '], ids: ['44', '4419'] },
  ],
  [
    'a province and a city, without the wheel for districts',
    { arrayLength: 2 },
    ['宁波市'],
    { index: [0, 1], data: ['浙江省 ', '宁波市 '], ids: ['33', '3302'] },
  ],
  ['a whole province', { allLabel: '全部' }, ['广东省'], { index: [2, 0, 0], data: ['广东省 '], ids: ['44'] }],
])('emits the selected region: %s', async (_, props, tappedNames, region) => {
  expect(await chooseRegion({ ...props, arrayList: areas }, ...tappedNames)).toEqual(region)
})

test('requests the regions again after a failed request, but not once they have loaded', async () => {
  const visitCount = ref(0)
  const onChange = vi.fn()
  const page = await showWidget({
    render: () => visitCount.value > 0 && h(PickerAddress, { key: visitCount.value, onChange }, () => '所在地区'),
  })
  const visit = async () => {
    visitCount.value++
    await page.settled()
    await page.open()
    await page.settled()
  }
  page.network.isDown = true
  await visit()
  await page.press('确认')
  expect(onChange).not.toHaveBeenCalled()

  page.network.isDown = false
  await page.open()
  await page.settled()
  const requestCount = page.requestsTo(area_list).length
  await visit()
  await page.press('确认')
  expect(onChange).toHaveBeenCalledWith({
    index: [0, 0, 0],
    data: ['北京市 ', '北京市 ', '东城区 '],
    ids: ['110000', '110100', '110101'],
  })
  expect(page.requestsTo(area_list)).toHaveLength(requestCount)
})
