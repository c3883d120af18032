import type { Id } from '@/types/account'

/** An entry of a wheel. The next wheel shows the children of the one on which this wheel rests. */
export interface WheelOption {
  text: string
  value: Id
  /** Stays in view, but the wheel turns on to the nearest that may be chosen. */
  disabled?: boolean
  readonly children?: WheelOption[]
}

/** Where a wheel rests that was turned to a value; one that doesn't hold it starts at its top. */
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
 * The wheels after the user has turned them to these values, each with the place at which it rests. With `whole` every
 * wheel starts with that option, which takes all that the wheel holds.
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
