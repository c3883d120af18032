import { computed, ref, shallowRef, type Ref } from 'vue'
import { msg } from '@/kit/notices'
import { obstacle } from '@/shop/cart/obstacle'
import type { CartLine } from '@/types/cart'

/** Selected lines of the points cart, for checkout or, in edit mode, for deletion. */
export function useSelection(lines: Ref<CartLine[]>) {
  const isEdit = ref(false)
  const chosen = shallowRef<ReadonlySet<number>>(new Set())

  /** Lines that can't be bought can be selected only in edit mode. */
  const isTicked = (line: CartLine) => chosen.value.has(line.id) && (isEdit.value || !obstacle(line))
  const ticked = computed(() => lines.value.filter(isTicked))
  /**
   * "Select all" skips delisted lines in edit mode, so they are ignored here: otherwise a second tap couldn't deselect
   * the others.
   */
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
    /** Toggles edit mode. Selected lines that can be bought stay selected. */
    edit() {
      isEdit.value = !isEdit.value
      chosen.value = new Set(ticked.value.map(({ id }) => id))
    },
  }
}
