import { useAnswer } from '@/kit/answer'
import type { Outcome } from '@/kit/http'
import { rowsIn, type Rows } from '@/kit/pager'
import { viewerId } from '@/kit/signIn'
import { holds } from './sendForm'

/**
 * For what people may send twice with the same words, such as comments. It asks for the latest rows before the draft goes out;
 * after a lost answer only a row that wasn't among them can be the draft. Gives `sendForm` its `earlier` and its `find`.
 * `says` reads out of a draft or a row what tells it from others: few fields, as servers may write down the rest in their own
 * way. A sheet that stays on its page calls this each time it opens.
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
  if (viewerId()) void earlier.load()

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
