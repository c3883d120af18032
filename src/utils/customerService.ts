import { showAlert } from '@/kit/dialogs'
import { phone } from '@/kit/phone/services'
import { publicSettings } from '@/kit/settings'
import { getStorage } from '@/kit/storage'

export const showContactEmail = () =>
  void showAlert(`如需联系我们，请发送邮件到：${publicSettings.contactMail}，收到邮件后我们会及时回复你。`, '我知道了')

/** Opens the customer service chat in the system browser. If its URL is unknown, shows the e-mail address instead. */
export function openCustomerService() {
  const { url } = getStorage('chatService') || {}
  if (url) phone.openBrowser(url)
  else showContactEmail()
}
