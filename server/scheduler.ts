/**
 * Delayed actions of other people: sellers ship, stores prepare goods, unpaid orders expire. Due actions run at the
 * start of the next request, so no timers are needed.
 */
export class Scheduler {
  private plans: { at: number; act: () => void }[] = []

  later(seconds: number, act: () => void) {
    this.plans.push({ at: Date.now() + seconds * 1000, act })
  }

  runDue() {
    const now = Date.now()
    const due = this.plans.filter(({ at }) => at <= now).sort((a, b) => a.at - b.at)
    if (due.length === 0) return
    this.plans = this.plans.filter(({ at }) => at > now)
    for (const { act } of due) act()
  }
}
