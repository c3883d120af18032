import { showAlert } from '@/kit/dialogs'
import { msg } from '@/kit/toasts'
import { phone } from '@/kit/phone/services'

/** Copies a text and shows a toast. If clipboard access is denied, shows the text in a dialog for manual copying. */
export async function copyText(text: string, notice = '复制成功') {
  if (await phone.copy(text)) msg(notice)
  else void showAlert(text)
}
