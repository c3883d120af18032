import { ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { showWidget } from '../../tests/support/widget'
import type { DictEntry } from '@/types/catalogue'
import LabelsRow from './LabelsRow.vue'

const items: DictEntry[] = [...'甲乙丙'].map((dictName, at) => ({ id: at + 1, dictName }) as DictEntry)

test('ticks hold when the items come, or come anew, while the sheet is open', async () => {
  const offered = ref<DictEntry[]>([])
  const chosen = ref([items[1]])
  const form = {
    components: { LabelsRow },
    setup: () => ({ offered, chosen }),
    template: '<LabelsRow v-model="chosen" label="音乐类型" :items="[...offered]" />',
  }
  const { open, press, settled } = await showWidget(form)
  await open()
  offered.value = items
  await settled()
  await press('丙')
  offered.value = [...items]
  await settled()
  await press('确认')
  await vi.waitUntil(() => chosen.value.length > 1)
  expect(chosen.value.map((it) => it?.dictName)).toEqual(['乙', '丙'])
})
