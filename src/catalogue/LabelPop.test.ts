import { expect, test, vi } from 'vitest'
import { showWidget } from '../../tests/support/widget'
import { toast } from '@/kit/toasts'
import type { LabelItem } from './labels'
import LabelPop from './LabelPop.vue'

/** Returns one item per character of `names`. */
const labelItems = (names: string, tickedNames = '', firstId = 1): LabelItem[] =>
  [...names].map((dictName, index) => ({
    id: firstId + index,
    dictName,
    remark: 'second name, hidden by default',
    isCheck: tickedNames.includes(dictName),
  }))
const joinNames = (items: unknown) => (items as LabelItem[] | undefined)?.map((it) => it.dictName).join('')

async function openSheet(props: { labelList: LabelItem[]; isStyle?: boolean; maxLenth?: number }) {
  const sheet = await showWidget(LabelPop, { popTit: '音乐类型', ...props })
  const tapItems = async (names: string) => {
    for (const name of names) await sheet.press(name)
  }
  const confirmSelection = async () => {
    await sheet.press('确认')
    await vi.waitUntil(() => sheet.events().includes('confirmLabelPop'))
    return joinNames(sheet.payloads('confirmLabelPop')?.[0])
  }
  return { ...sheet, tapItems, confirmSelection }
}

test('in a flat list, returns the selected items in list order and enforces the maximum', async () => {
  const sheet = await openSheet({ labelList: labelItems('甲乙丙丁戊', '丁'), maxLenth: 3 })
  await sheet.tapItems('丙甲乙')
  expect(toast.value?.message).toBe('最多可以选择3个')
  await sheet.tapItems('丙乙')
  expect(await sheet.confirmSelection()).toBe('甲乙丁')
})

test('with groups, returns earlier selections first, then new ones in the order of selection', async () => {
  const group = (id: number, dictName: string, children: LabelItem[]): LabelItem => ({
    id,
    dictName,
    children,
    isShowChild: true,
  })
  const labelList = [group(100, '流行', labelItems('甲乙丙', '乙')), group(200, '摇滚', labelItems('丁戊己', '己', 10))]
  const sheet = await openSheet({ labelList, isStyle: true, maxLenth: 4 })
  expect(sheet.readText()).not.toContain('甲')
  await sheet.press('摇滚')
  await sheet.tapItems('丁')
  await sheet.press('流行')
  expect(sheet.readText()).not.toContain('丁')
  await sheet.tapItems('丙甲')
  expect(toast.value?.message).toBe('最多可以选择4个')
  await sheet.tapItems('乙甲')
  expect(await sheet.confirmSelection()).toBe('己丁丙甲')
  expect(labelList.map((it) => it.isCheckLength)).toEqual([2, 2])
})

test('rejects an empty selection, and keeps items ticked after cancelling', async () => {
  const labelList = labelItems('甲乙')
  const sheet = await openSheet({ labelList })
  await sheet.press('确认')
  expect(toast.value?.message).toBe('请选择音乐类型')
  await sheet.tapItems('乙')
  await sheet.press('取消')
  await vi.waitUntil(() => sheet.events().includes('hideLabelPop'))
  expect(sheet.events()).not.toContain('confirmLabelPop')
  expect(labelList.map((it) => it.isCheck)).toEqual([false, true])
})
