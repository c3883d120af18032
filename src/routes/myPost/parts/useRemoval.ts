import { showConfirm, type DialogOptions } from '@/kit/dialogs'
import type { Outcome } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { type ReloadableList, useRowRemoval } from '@/sending/rowRemoval'
import type { Id } from '@/types/account'

export interface Removal {
  confirmation: DialogOptions
  send: (id: Id) => Promise<Outcome<unknown>>
  successMessage: string
}

/** Returns a function that deletes a row of a list after the user has confirmed it. */
export function useRemoval<Row extends { id: Id }>(list: ReloadableList<Row>) {
  const { removeRow } = useRowRemoval(list)
  return async (row: Row, { confirmation, send, successMessage }: Removal) => {
    if (await showConfirm(confirmation))
      await removeRow(
        row,
        ({ id }) => send(id),
        () => msg(successMessage),
      )
  }
}
