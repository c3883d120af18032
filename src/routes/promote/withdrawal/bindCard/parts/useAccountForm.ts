import { reactive } from 'vue'
import { firstErrorMessage } from '@/forms/checks'
import { useDocumentPhoto } from '@/forms/documentPhoto'
import { parseDocumentDate, recogniseBankCard, recogniseIdCard } from '@/forms/recognition'
import { trimTexts } from '@/forms/workingCopy'
import { call } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { containsValues } from '@/sending/sendForm'
import { sendIrreversible } from '@/sending/sendIrreversible'
import { settlement_account, settlement_save } from '@/types/endpoints'
import type { IdCardPictures, SettlementAccount, SettlementFields } from '@/types/withdrawal'
import { fromJson } from '@/utils/json'
import { bank } from '@/utils/settlementCodes'
import { getBankName, hasAccount } from '../../parts/accountTexts'

const NO_EXPIRY = '2099-12-31'
const withoutBlanks = (text = '') => text.replace(/\s/g, '')

/** Asks the user to type the values if none was recognised in the photo. */
function askToTypeIfEmpty<Values extends object>(recognisedValues: Values): Values {
  if (!Object.values(recognisedValues).some(Boolean)) msg('未能识别照片，请手动填写')
  return recognisedValues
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

  /** Front of the ID card. */
  const portraitPhoto = useDocumentPhoto(form, async (photoUrl) => {
    const textOf = await recogniseIdCard(photoUrl, 'front')
    return textOf && askToTypeIfEmpty({ rName: textOf('姓名'), rCode: textOf('公民身份号码') })
  })
  /** Back of the ID card. */
  const emblemPhoto = useDocumentPhoto(form, async (photoUrl) => {
    const textOf = await recogniseIdCard(photoUrl, 'back')
    return textOf && askToTypeIfEmpty({ rValidDate: parseDocumentDate(textOf('失效日期'), NO_EXPIRY) })
  })
  const cardPhoto = useDocumentPhoto(
    form,
    async (photoUrl) => {
      const card = await recogniseBankCard(photoUrl)
      if (!card) return undefined
      const bankName = bank().find(({ name }) => name === card.bank_name)?.name
      return askToTypeIfEmpty({ bankNo: card.bank_card_number, bankName })
    },
    // Replacing the photo clears the card number, even if the user typed it.
    { documentFields: { bankNo: '' } },
  )
  // The photos of the existing account, each with the fields that were filled from it. `egalPersonid` is the server's
  // spelling.
  const storedPictures = fromJson<IdCardPictures>(account.fileJson ?? '')
  portraitPhoto.restore(storedPictures?.legalPersonidPositivePic, 'rName', 'rCode')
  emblemPhoto.restore(storedPictures?.egalPersonidOppositePic, 'rValidDate')
  cardPhoto.restore(account.bankUrl, 'bankNo', 'bankName')

  const UPLOADING_MESSAGE = '照片正在上传，请稍候'
  const identityProblem = () =>
    firstErrorMessage(
      [portraitPhoto.isUploading || emblemPhoto.isUploading, UPLOADING_MESSAGE],
      [!portraitPhoto.url, '请上传身份证人像面'],
      [!emblemPhoto.url, '请上传身份证国徽面'],
      [!form.rName.trim(), '姓名不能为空'],
      [!form.rCode.trim(), '身份证号不能为空'],
      [!form.rValidDate.trim(), '身份证有效期不能为空'],
    )
  const cardProblem = () =>
    firstErrorMessage(
      [cardPhoto.isUploading, UPLOADING_MESSAGE],
      [!cardPhoto.url, '请上传银行卡正面照'],
      [!form.bankName, '请选择开户银行'],
      [!form.bankNo.trim(), '请输入银行卡号'],
      [!form.bankAcctPhone, '请输入银行预留手机号'],
    )

  /**
   * Whether the server has received the account; undefined if that is unknown. If the account was resubmitted without
   * changes, only a new review state proves that it has arrived.
   */
  async function checkSaved(sentFields: SettlementFields): Promise<boolean | undefined> {
    const response = await call('GET', settlement_account)
    if (!response.ok) return undefined
    const { data: savedAccount = {} } = response
    const isUnchanged = hasAccount(account) && containsValues(savedAccount, account)
    return !isUnchanged && containsValues({ ...savedAccount, cardNo: withoutBlanks(savedAccount.cardNo) }, sentFields)
  }

  async function save(): Promise<boolean> {
    cardPhoto.discardRecognition()
    const { rName, rCode, rValidDate, bankName, bankNo, bankAcctPhone } = trimTexts({ ...form })
    const { provCode, areaCode, address } = account
    const pictures: IdCardPictures = {
      legalPersonidPositivePic: portraitPhoto.url,
      egalPersonidOppositePic: emblemPhoto.url,
    }
    const accountFields = {
      cardName: rName,
      legalCertId: rCode,
      legalCertIdExpires: rValidDate,
      bankCode: bank().find(({ name }) => name === bankName)?.code,
      cardNo: withoutBlanks(bankNo),
      bankUrl: cardPhoto.url,
      legalMp: bankAcctPhone,
    }
    const fields = {
      ...accountFields,
      legalCertName: rName,
      provCode,
      areaCode,
      address,
      fileJson: JSON.stringify(pictures),
      // A personal account (`bankAcctType`) without a business licence (`haveLicenseNo`).
      bankAcctType: 2,
      haveLicenseNo: 2,
      isOpen: 0,
    } as const
    return sendIrreversible(settlement_save, fields, () => checkSaved(accountFields))
  }

  return { form, portraitPhoto, emblemPhoto, cardPhoto, identityProblem, cardProblem, save }
}
