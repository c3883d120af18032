/**
 * Delays actions that happen outside the app: sellers ship, stores prepare goods, unpaid orders expire. Due actions run
 * at the start of the next API request, so no timers are needed.
 */
export class Scheduler {
  private actions: { at: number; run: () => void }[] = []

  later(seconds: number, run: () => void) {
    this.actions.push({ at: Date.now() + seconds * 1000, run })
  }

  runDueActions() {
    const now = Date.now()
    const due = this.actions.filter(({ at }) => at <= now).sort((a, b) => a.at - b.at)
    if (due.length === 0) return
    this.actions = this.actions.filter(({ at }) => at > now)
    for (const { run } of due) run()
  }
}
