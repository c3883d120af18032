import { reactive } from 'vue'
import { firstErrorMessage } from '@/forms/checks'
import { useDocumentPhoto } from '@/forms/documentPhoto'
import { parseDocumentDate, recogniseBankCard, recogniseIdCard } from '@/forms/recognition'
import { trimTexts } from '@/forms/workingCopy'
import { call } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { containsValues } from '@/sending/sendForm'
import { sendStep } from '@/sending/sendStep'
import { settlement_account, settlement_save } from '@/types/endpoints'
import type { IdCardPictures, SettlementAccount, SettlementFields } from '@/types/withdrawal'
import { fromJson } from '@/utils/json'
import { bank } from '@/utils/settlementCodes'
import { getBankName, hasAccount } from '../../parts/accountTexts'

const NO_EXPIRY = '2099-12-31'
const withoutBlanks = (text = '') => text.replace(/\s/g, '')

/** Returns the values recognised in a photo. If there are none, asks the user to type them. */
function askToTypeIfEmpty<Found extends object>(recognised: Found): Found {
  if (!Object.values(recognised).some(Boolean)) msg('未能识别照片，请手动填写')
  return recognised
}

/** State of the settlement account form. Identity and card details are never stored on the device. */
export function useAccountForm(account: SettlementAccount = {}) {
  const form = reactive({
    rName: account.cardName ?? '',
    rCode: account.legalCertId ?? '',
    rValidDate: account.legalCertIdExpires ?? '',
    bankName: getBankName(account.bankCode) ?? '',
    bankNo: withoutBlanks(account.cardNo),
    bankAcctPhone: account.legalMp ?? '',
  })

  const portrait = useDocumentPhoto(form, async (address) => {
    const wordsOf = await recogniseIdCard(address, 'front')
    return askToTypeIfEmpty({ rName: wordsOf('姓名'), rCode: wordsOf('公民身份号码') })
  })
  const emblem = useDocumentPhoto(form, async (address) => {
    const wordsOf = await recogniseIdCard(address, 'back')
    return askToTypeIfEmpty({ rValidDate: parseDocumentDate(wordsOf('失效日期'), NO_EXPIRY) })
  })
  const card = useDocumentPhoto(
    form,
    async (address) => {
      const { bank_card_number, bank_name } = (await recogniseBankCard(address)) ?? {}
      const bankName = bank().find(({ name }) => name === bank_name)?.name
      return askToTypeIfEmpty({ bankNo: bank_card_number, bankName })
    },
    { documentFields: { bankNo: '' } },
  )
  const storedPictures = fromJson<IdCardPictures>(account.fileJson ?? '')
  portrait.restore(storedPictures?.legalPersonidPositivePic, 'rName', 'rCode')
  emblem.restore(storedPictures?.egalPersonidOppositePic, 'rValidDate')
  card.restore(account.bankUrl, 'bankNo', 'bankName')

  const UPLOADING_MESSAGE = '照片正在上传，请稍候'
  const identityProblem = () =>
    firstErrorMessage(
      [portrait.isUploading || emblem.isUploading, UPLOADING_MESSAGE],
      [!portrait.url, '请上传身份证人像面'],
      [!emblem.url, '请上传身份证国徽面'],
      [!form.rName.trim(), '姓名不能为空'],
      [!form.rCode.trim(), '身份证号不能为空'],
      [!form.rValidDate.trim(), '身份证有效期不能为空'],
    )
  const cardProblem = () =>
    firstErrorMessage(
      [card.isUploading, UPLOADING_MESSAGE],
      [!card.url, '请上传银行卡正面照'],
      [!form.bankName, '请选择开户银行'],
      [!form.bankNo.trim(), '请输入银行卡号'],
      [!form.bankAcctPhone, '请输入银行预留手机号'],
    )

  /**
   * Whether the server has received the account. If it was resubmitted without changes, only a new review state proves
   * that.
   */
  async function checkSaved(sentFields: SettlementFields): Promise<boolean | undefined> {
    const response = await call('GET', settlement_account)
    if (!response.ok) return undefined
    const { data: savedAccount = {} } = response
    const isUnchanged = hasAccount(account) && containsValues(savedAccount, account)
    return !isUnchanged && containsValues({ ...savedAccount, cardNo: withoutBlanks(savedAccount.cardNo) }, sentFields)
  }

  async function save(): Promise<boolean> {
    card.discardRecognition()
    const { rName, rCode, rValidDate, bankName, bankNo, bankAcctPhone } = trimTexts({ ...form })
    const { provCode, areaCode, address } = account
    const pictures: IdCardPictures = {
      legalPersonidPositivePic: portrait.url,
      egalPersonidOppositePic: emblem.url,
    }
    const accountFields = {
      cardName: rName,
      legalCertId: rCode,
      legalCertIdExpires: rValidDate,
      bankCode: bank().find(({ name }) => name === bankName)?.code,
      cardNo: withoutBlanks(bankNo),
      bankUrl: card.url,
      legalMp: bankAcctPhone,
    }
    const fields = {
      ...accountFields,
      legalCertName: rName,
      provCode,
      areaCode,
      address,
      fileJson: JSON.stringify(pictures),
      bankAcctType: 2,
      haveLicenseNo: 2,
      isOpen: 0,
    } as const
    return sendStep(settlement_save, fields, () => checkSaved(accountFields))
  }

  return { form, portrait, emblem, card, identityProblem, cardProblem, save }
}
