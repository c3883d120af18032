import { useAnswer } from '@/kit/answer'
import type { Outcome } from '@/kit/http'
import { rowsIn, type Rows } from '@/kit/pager'
import { viewerId } from '@/kit/signIn'
import { holds } from './sendForm'

/**
 * For content that users may send several times with the same text, such as comments. Loads the latest rows before the
 * draft is sent; after a dropped response, only a row that wasn't among them can be the draft. Returns `earlier` and
 * `find` for `sendForm`. `says` returns the fields by which a draft or row is recognized: as few as possible, because
 * the server may store the others in a different format. A sheet that stays on its page has to call this each time it
 * opens.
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
  // Loads while the user is typing, so that sending doesn't have to wait.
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
