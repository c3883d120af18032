import { computed, ref, shallowRef, type Ref } from 'vue'
import { msg } from '@/kit/notices'
import { obstacle } from '@/shop/cart/obstacle'
import type { CartLine } from '@/types/cart'

/** What is ticked in the points cart: to be bought, or in edit mode to be removed. */
export function useSelection(lines: Ref<CartLine[]>) {
  const isEdit = ref(false)
  const chosen = shallowRef<ReadonlySet<number>>(new Set())

  /** What can't be bought (any more) is only ticked to be removed. */
  const isTicked = (line: CartLine) => chosen.value.has(line.id) && (isEdit.value || !obstacle(line))
  const ticked = computed(() => lines.value.filter(isTicked))
  /** One tap on several lines passes over those that are off the shelf, so they don't keep the others from being ticked off. */
  const areTicked = (some: CartLine[]) =>
    some.some(isTicked) && some.every((line) => isTicked(line) || (isEdit.value && line.isInvalid))

  function flip(some: CartLine[], isOn: boolean) {
    const refusal = isEdit.value || isOn ? undefined : some.map(obstacle).find(Boolean)
    if (refusal) return void msg(refusal.toTick)
    const ids = some.map(({ id }) => id)
    chosen.value = new Set([
      ...ticked.value.map(({ id }) => id).filter((id) => !ids.includes(id)),
      ...(isOn ? [] : ids),
    ])
  }

  return {
    isEdit,
    ticked,
    isTicked,
    areTicked,
    tickLine: (line: CartLine) => flip([line], isTicked(line)),
    tickAll: (some: CartLine[]) => flip(isEdit.value ? some.filter((it) => !it.isInvalid) : some, areTicked(some)),
    clear: () => void (chosen.value = new Set()),
    /** What was ticked to be removed and can be bought stays ticked. */
    edit() {
      isEdit.value = !isEdit.value
      chosen.value = new Set(ticked.value.map(({ id }) => id))
    },
  }
}
