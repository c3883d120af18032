import { expect, test, vi } from 'vitest'
import { showWidget } from '../../tests/support/widget'
import DictItemsRow from './DictItemsRow.vue'

const french = { id: 1, dictName: '法语' }
const removedLanguage = { id: 2, dictName: '其他语言' }
const jazz = { id: 3, dictName: '爵士' }
const coolJazz = { id: 4, dictName: '冷爵士', parentId: jazz.id }
const removedStyle = { id: 5, dictName: '蒸汽波' }

test.each([
  ['in a flat list', { items: [french] }, removedLanguage, ['法语'], french],
  ['in a grouped list', { items: [jazz], subitems: [coolJazz] }, removedStyle, ['爵士', '冷爵士'], coolJazz],
])(
  'keeps a selected item that was removed from the dictionary when the user adds another one, %s',
  async (_, itemProps, selectedItem, namesToTap, addedItem) => {
    const row = await showWidget(DictItemsRow, { modelValue: [selectedItem], label: '语种', ...itemProps })
    await row.open()
    for (const name of [...namesToTap, '确认']) await row.press(name)
    const newSelection = () => row.payloads('update:modelValue')?.[0]
    await vi.waitUntil(newSelection)
    expect(newSelection()).toMatchObject([addedItem, selectedItem])
  },
)
