/** An action that can't run twice at a time: on a slow connection people tap again. Such a tap does nothing. */
export function oneAtATime<Args extends unknown[]>(action: (...args: Args) => Promise<void>) {
  let running = false
  return async (...args: Args): Promise<void> => {
    if (running) return
    running = true
    try {
      await action(...args)
    } finally {
      running = false
    }
  }
}
