import { ask, type DialogOptions } from '@/kit/dialogs'
import type { Outcome } from '@/kit/http'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import type { Id } from '@/types/account'

/** How something is taken out: what the user is asked, what is sent, and what they read then. */
export interface Removal {
  question: DialogOptions
  send: (id: Id) => Promise<Outcome<unknown>>
  done: string
}

/** The list in which the rows stand. */
export interface Holder<Row> {
  remove: (isUnwanted: (row: Row) => boolean) => void
  refresh: () => unknown
}

/** Takes a row out of a list of one's own, after a question. */
export const useRemoval = <Row extends { id: Id }>({ remove, refresh }: Holder<Row>) =>
  oneAtATime(async (row: Row, { question, send, done }: Removal) => {
    if (!(await ask(question))) return
    const answer = await send(row.id)
    if (answer.ok) {
      msg(done)
      remove(({ id }) => id === row.id)
    } else if (answer.why === 'refused') refresh()
  })
