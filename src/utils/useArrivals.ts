import { useAnswer } from '@/kit/answer'
import type { Outcome } from '@/kit/http'
import { isAuth } from '@/kit/signIn'

/**
 * For what people may send again just the same: only what wasn't among the latest before has arrived now. Gives `sendForm` its
 * `earlier` and its `find`.
 */
export function useArrivals<Row extends { id?: unknown }>(latest: () => Promise<Outcome<Row[]>>) {
  const earlier = useAnswer(latest, [])
  if (isAuth()) void earlier.load()

  return (isIt: (row: Row) => boolean) => ({
    earlier,
    async find(): Promise<Row | false | undefined> {
      const found = await latest()
      if (!found.ok) return undefined
      return found.data?.find((it) => isIt(it) && !earlier.data?.some(({ id }) => id === it.id)) ?? false
    },
  })
}
