import type { Id } from '@/types/account'

/** Entry of a picker wheel. The next wheel shows the children of the selected entry. */
export interface WheelOption {
  text: string
  value: Id
  /** Visible but not selectable: the wheel moves on to the next selectable entry, or back if there is none. */
  disabled?: boolean
  readonly children?: WheelOption[]
}

/**
 * Returns the position of a value on its wheel. If that entry is disabled, returns the next selectable one or, if there
 * is none, the last selectable one. If the wheel doesn't contain the value, starts at the first entry.
 */
function findSelectablePosition(wheel: WheelOption[], value?: Id): number {
  const wantedPosition = Math.max(
    0,
    wheel.findIndex((it) => it.value === value),
  )
  const selectablePositions = wheel.flatMap((it, position) => (it.disabled ? [] : [position]))
  return selectablePositions.find((position) => position >= wantedPosition) ?? selectablePositions.at(-1) ?? 0
}

const countLevels = (options?: WheelOption[]): number => (options ? 1 + countLevels(options[0]?.children) : 0)

/**
 * Returns the wheels from left to right, each with the position of the entry that `selectedValues` contains for it.
 * `allOption` becomes the first entry of every wheel and stands for all its entries.
 */
export function linkedWheels(options: WheelOption[], selectedValues: Id[], allOption?: WheelOption) {
  const wheels: { options: WheelOption[]; position: number }[] = []
  let nextOptions: WheelOption[] | undefined = options
  for (let level = 0; level < countLevels(options); level++) {
    const wheel: WheelOption[] = [...(allOption ? [allOption] : []), ...(nextOptions ?? [])]
    const position = findSelectablePosition(wheel, selectedValues[level])
    wheels.push({ options: wheel, position })
    nextOptions = wheel[position]?.children
  }
  return wheels
}
