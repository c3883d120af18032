import type { Id } from '@/types/account'

/** Entry of a picker wheel. The next wheel shows the children of the selected entry. */
export interface WheelOption {
  text: string
  value: Id
  /** Visible but not selectable: the wheel moves on to the nearest selectable entry. */
  disabled?: boolean
  readonly children?: WheelOption[]
}

/** Returns the position at which a wheel stops for a value. Wheels without that value start at the top. */
function restingPosition(wheel: WheelOption[], value?: Id): number {
  const wantedPosition = Math.max(
    0,
    wheel.findIndex((it) => it.value === value),
  )
  const selectablePositions = wheel.flatMap((it, at) => (it.disabled ? [] : [at]))
  return selectablePositions.find((at) => at >= wantedPosition) ?? selectablePositions.at(-1) ?? 0
}

const depthOf = (options?: WheelOption[]): number => (options ? 1 + depthOf(options[0]?.children) : 0)

/**
 * Returns the wheels for the selected values, each with the position at which it stops. `whole` becomes the first entry
 * of every wheel and stands for all its entries.
 */
export function linkedWheels(options: WheelOption[], selectedValues: Id[], whole?: WheelOption) {
  const wheels: { options: WheelOption[]; at: number }[] = []
  let nextOptions: WheelOption[] | undefined = options
  for (let level = 0; level < depthOf(options); level++) {
    const wheel: WheelOption[] = [...(whole ? [whole] : []), ...(nextOptions ?? [])]
    const at = restingPosition(wheel, selectedValues[level])
    wheels.push({ options: wheel, at })
    nextOptions = wheel[at]?.children
  }
  return wheels
}
