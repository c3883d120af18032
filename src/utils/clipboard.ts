import { inform } from '@/kit/dialogs'
import { msg } from '@/kit/notices'
import { phone } from '@/kit/phone/services'

/** Copies a text and says so. Where that isn't allowed, the text is shown, to be copied by hand. */
export async function copyText(text: string, notice = '复制成功') {
  if (await phone.copy(text)) msg(notice)
  else void inform(text)
}
