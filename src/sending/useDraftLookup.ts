import { useResource } from '@/kit/resource'
import type { Outcome } from '@/kit/http'
import { rowsIn, type Rows } from '@/kit/pager'
import { signedInUserId } from '@/kit/signIn'
import { containsValues } from './sendForm'

/**
 * For content that users may send several times with the same text, such as comments. Loads the latest rows before the
 * draft is sent; after a dropped response, only a row that wasn't among them can be the draft. Returns a function that
 * creates the options `earlierSubmissions` and `findOnServer` of `sendForm` for a draft. `identifyingFields` returns
 * the fields by which a draft or row is recognised: as few as possible, because the server may store the others in a
 * different format. A sheet that stays mounted has to call `useDraftLookup` each time it opens.
 */
export function useDraftLookup<Draft, Row extends Draft & { id?: unknown }>(
  loadLatest: () => Promise<Outcome<Rows<Row>>>,
  identifyingFields: (it: Draft) => object,
) {
  async function loadRows(): Promise<Outcome<Row[]>> {
    const response = await loadLatest()
    return response.ok ? { ok: true, data: rowsIn(response.data) } : response
  }
  const earlierSubmissions = useResource(loadRows, [])
  // Loads while the user is typing, so that sending doesn't have to wait.
  if (signedInUserId()) void earlierSubmissions.load()

  return (draft: Draft) => ({
    earlierSubmissions,
    async findOnServer(): Promise<Row | false | undefined> {
      const response = await loadRows()
      if (!response.ok) return undefined
      const matchesDraft = (row: Row) => containsValues(identifyingFields(row), identifyingFields(draft))
      const existedBefore = ({ id }: Row) => earlierSubmissions.data?.some((row) => row.id === id && matchesDraft(row))
      return response.data?.find((row) => matchesDraft(row) && !existedBefore(row)) ?? false
    },
  })
}
