import { useAnswer } from '@/kit/answer'
import type { Outcome } from '@/kit/http'
import { isAuth } from '@/kit/signIn'
import { holds } from './sendForm'

/**
 * For what people may send again just the same: only what wasn't among the latest before has arrived now. Gives `sendForm` its
 * `earlier` and its `find`. `says` reads out of a draft and out of a row alike what makes it this one.
 */
export function useArrivals<Said, Row extends Said & { id?: unknown }>(
  latest: () => Promise<Outcome<Row[]>>,
  says: (it: Said) => object,
) {
  const earlier = useAnswer(latest, [])
  if (isAuth()) void earlier.load()

  return (sent: Said) => ({
    earlier,
    async find(): Promise<Row | false | undefined> {
      const found = await latest()
      if (!found.ok) return undefined
      const isNew = (row: Row) => !earlier.data?.some(({ id }) => id === row.id)
      return found.data?.find((row) => isNew(row) && holds(says(row), says(sent))) ?? false
    },
  })
}
