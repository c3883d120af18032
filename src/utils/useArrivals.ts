import { useAnswer } from '@/kit/answer'
import type { Outcome } from '@/kit/http'
import { rowsIn, type Rows } from '@/kit/pager'
import { isAuth } from '@/kit/signIn'
import { holds } from './sendForm'

/**
 * For what people may send again just the same: only what wasn't among the latest before has arrived now. Gives `sendForm` its
 * `earlier` and its `find`. `says` reads out of a draft and out of a row alike what makes it this one: few fields, as a
 * server may write down the others in its own way. A sheet that stays on its page begins anew each time it opens.
 */
export function useArrivals<Said, Row extends Said & { id?: unknown }>(
  latest: () => Promise<Outcome<Rows<Row>>>,
  says: (it: Said) => object,
) {
  async function ask(): Promise<Outcome<Row[]>> {
    const answer = await latest()
    return answer.ok ? { ok: true, data: rowsIn(answer.data) } : answer
  }
  const earlier = useAnswer(ask, [])
  // While people write, so that nothing waits for it when they send.
  if (isAuth()) void earlier.load()

  return (sent: Said) => ({
    earlier,
    async find(): Promise<Row | false | undefined> {
      const found = await ask()
      if (!found.ok) return undefined
      const isIt = (row: Row) => holds(says(row), says(sent))
      const wasThere = ({ id }: Row) => earlier.data?.some((row) => row.id === id && isIt(row))
      return found.data?.find((row) => isIt(row) && !wasThere(row)) ?? false
    },
  })
}
