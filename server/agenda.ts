/**
 * What others do a little later: sellers ship, stores get goods ready, unpaid orders run out. It happens as soon as
 * somebody asks the server for something after its time, so nothing runs while nobody looks.
 */
export class Agenda {
  private plans: { at: number; act: () => void }[] = []

  later(seconds: number, act: () => void) {
    this.plans.push({ at: Date.now() + seconds * 1000, act })
  }

  catchUp() {
    const now = Date.now()
    const due = this.plans.filter(({ at }) => at <= now).sort((a, b) => a.at - b.at)
    if (due.length === 0) return
    this.plans = this.plans.filter(({ at }) => at > now)
    for (const { act } of due) act()
  }
}
