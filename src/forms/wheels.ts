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
function restOf(wheel: WheelOption[], value?: Id): number {
  const wanted = Math.max(
    0,
    wheel.findIndex((it) => it.value === value),
  )
  const places = wheel.flatMap((it, at) => (it.disabled ? [] : [at]))
  return places.find((at) => at >= wanted) ?? places.at(-1) ?? 0
}

const depthOf = (options?: WheelOption[]): number => (options ? 1 + depthOf(options[0]?.children) : 0)

/**
 * Returns the wheels for the selected values, each with the position at which it stops. `whole` becomes the first entry
 * of every wheel and stands for all its entries.
 */
export function linkedWheels(options: WheelOption[], turnedTo: Id[], whole?: WheelOption) {
  const wheels: { options: WheelOption[]; at: number }[] = []
  let inner: WheelOption[] | undefined = options
  for (let level = 0; level < depthOf(options); level++) {
    const wheel: WheelOption[] = [...(whole ? [whole] : []), ...(inner ?? [])]
    const at = restOf(wheel, turnedTo[level])
    wheels.push({ options: wheel, at })
    inner = wheel[at]?.children
  }
  return wheels
}
