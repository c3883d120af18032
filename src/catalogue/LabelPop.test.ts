import { expect, test, vi } from 'vitest'
import { showWidget } from '../../tests/support/widget'
import { notice } from '@/kit/notices'
import type { LabelItem } from './labels'
import LabelPop from './LabelPop.vue'

const items = (names: string, ticked = '', from = 1): LabelItem[] =>
  [...names].map((dictName, at) => ({
    id: from + at,
    dictName,
    remark: `${dictName}!`,
    isCheck: ticked.includes(dictName),
  }))
const names = (chosen: unknown) => (chosen as LabelItem[] | undefined)?.map((it) => it.dictName).join('')

async function openLabels(props: { labelList: LabelItem[]; isStyle?: boolean; maxLenth?: number }) {
  const sheet = await showWidget(LabelPop, { popTit: '音乐类型', ...props })
  const choose = async (labels: string) => {
    for (const label of labels) await sheet.press(label)
  }
  const confirmed = async () => {
    await sheet.press('确认')
    await vi.waitUntil(() => sheet.events().includes('confirmLabelPop'))
    return names(sheet.values('confirmLabelPop')?.[0])
  }
  return { ...sheet, choose, confirmed }
}

test('without groups, returns the selected labels in list order and enforces the maximum', async () => {
  const sheet = await openLabels({ labelList: items('甲乙丙丁戊', '丁'), maxLenth: 3 })
  await sheet.choose('丙甲乙')
  expect(notice.value?.message).toBe('最多可以选择3个')
  await sheet.choose('丙乙')
  expect(await sheet.confirmed()).toBe('甲乙丁')
})

test('with groups, returns earlier selections first, then new ones in the order of selection', async () => {
  const group = (id: number, dictName: string, children: LabelItem[]): LabelItem => ({
    id,
    dictName,
    children,
    isShowChild: true,
  })
  const labelList = [group(100, '流行', items('甲乙丙', '乙')), group(200, '摇滚', items('丁戊己', '己', 10))]
  const sheet = await openLabels({ labelList, isStyle: true, maxLenth: 4 })
  expect(sheet.text()).not.toContain('甲')
  await sheet.press('摇滚')
  await sheet.choose('丁')
  await sheet.press('流行')
  expect(sheet.text()).not.toContain('丁')
  await sheet.choose('丙甲')
  expect(notice.value?.message).toBe('最多可以选择4个')
  await sheet.choose('乙甲')
  expect(await sheet.confirmed()).toBe('己丁丙甲')
  expect(labelList.map((it) => it.isCheckLength)).toEqual([2, 2])
})

test('rejects an empty selection, and keeps labels checked after cancelling', async () => {
  const labelList = items('甲乙')
  const sheet = await openLabels({ labelList })
  await sheet.press('确认')
  expect(notice.value?.message).toBe('请选择音乐类型')
  await sheet.choose('乙')
  await sheet.press('取消')
  await vi.waitUntil(() => sheet.events().includes('hideLabelPop'))
  expect(sheet.events()).not.toContain('confirmLabelPop')
  expect(labelList.map((it) => it.isCheck)).toEqual([false, true])
})
