import { ask, type DialogOptions } from '@/kit/dialogs'
import type { Outcome } from '@/kit/http'
import { msg } from '@/kit/notices'
import { type OpenList, useTakeOut } from '@/sending/takeOut'
import type { Id } from '@/types/account'

/** How something is taken out: what the user is asked, what is sent, and what they read then. */
export interface Removal {
  question: DialogOptions
  send: (id: Id) => Promise<Outcome<unknown>>
  done: string
}

/** Takes a row out of a list of one's own, after a question. */
export function useRemoval<Row extends { id: Id }>(list: OpenList<Row>) {
  const { takeOut } = useTakeOut(list)
  return async (row: Row, { question, send, done }: Removal) => {
    if (await ask(question))
      await takeOut(
        row,
        ({ id }) => send(id),
        () => msg(done),
      )
  }
}
