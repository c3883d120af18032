import { showAlert } from '@/kit/dialogs'
import { msg } from '@/kit/toasts'
import { phone } from '@/kit/phone/services'

/** Copies a text and confirms it with a toast. If copying fails, shows the text in a dialog for manual copying. */
export async function copyText(text: string, successMessage = '复制成功') {
  if (await phone.copy(text)) msg(successMessage)
  else void showAlert(text)
}
