import { expect, test, vi } from 'vitest'
import { showWidget } from '../../tests/support/widget'
import LabelsRow from './LabelsRow.vue'

const [french, other] = ['法语', '其他语言'].map((dictName, id) => ({ id, dictName })) as [Item, Item]
const jazz = { id: 2, dictName: '爵士' }
const cool = { id: 3, dictName: '冷爵士', parentId: jazz.id }
const gone = { id: 4, dictName: '蒸汽波' }
type Item = typeof jazz

test.each([
  ['in a flat list', { items: [french] }, other, ['法语'], french],
  ['in a grouped list', { items: [jazz], subitems: [cool] }, gone, ['爵士', '冷爵士'], cool],
])(
  'keeps a selected value that is no longer offered when another one is added, %s',
  async (_, offer, chosen, taps, added) => {
    const row = await showWidget(LabelsRow, { modelValue: [chosen], label: '语种', ...offer })
    await row.open()
    for (const name of [...taps, '确认']) await row.press(name)
    const result = () => row.values('update:modelValue')?.[0]
    await vi.waitUntil(result)
    expect(result()).toMatchObject([added, chosen])
  },
)
