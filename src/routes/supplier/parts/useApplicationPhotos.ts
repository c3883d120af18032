import { useDocumentPhoto } from '@/forms/documentPhoto'
import { usePictures } from '@/forms/formPictures'
import { parseDocumentDate, recogniseBankCard, recogniseIdCard, recogniseLicence } from '@/forms/recognition'
import { type ApplicationImage, QualificationType, type SettleApplication } from '@/types/onboarding'
import type { PhotoUrls, SettleFormValues } from './application'

const NO_EXPIRY = '9999-12-31'
const NOT_RECOGNISED = '未能识别照片，请手动填写'
const loadingText = '证件识别中'

/** Photos of an application: the seller's documents, whose text fills form fields, and the business premises. */
export function useApplicationPhotos(form: SettleFormValues) {
  const photos = {
    legalPersonidPositivePic: useDocumentPhoto(
      form,
      async (photoUrl) => {
        const wordsOf = await recogniseIdCard(photoUrl, 'front')
        if (!wordsOf) return undefined
        const legalCertName = wordsOf('姓名')
        return { legalCertName, legalCertId: legalCertName && wordsOf('公民身份号码') }
      },
      {
        loadingText,
        documentFields: {
          legalCertName: '未识别到身份证姓名,请重新上传!',
          legalCertId: '未识别到身份证号码,请重新上传!',
        },
      },
    ),
    legalPersonidOppositePic: useDocumentPhoto(
      form,
      async (photoUrl) => {
        const wordsOf = await recogniseIdCard(photoUrl, 'back')
        if (!wordsOf) return undefined
        const legalCertIdExpires = parseDocumentDate(wordsOf('失效日期'), NO_EXPIRY)
        const legalCertStartExpires = legalCertIdExpires && parseDocumentDate(wordsOf('签发日期'), NO_EXPIRY)
        return { legalCertIdExpires, legalCertStartExpires }
      },
      {
        loadingText,
        documentFields: {
          legalCertIdExpires: '未识别到身份证有效期限,请重新上传!',
          legalCertStartExpires: '未识别到身份证签发日期,请重新上传!',
        },
      },
    ),
    licensePic: useDocumentPhoto(form, (photoUrl) => recogniseLicence(photoUrl, NO_EXPIRY), {
      loadingText,
      documentFields: {
        socialCreditCode: NOT_RECOGNISED,
        legalPerson: NOT_RECOGNISED,
        socialCreditCodeExpires: NOT_RECOGNISED,
        businessScope: NOT_RECOGNISED,
        // Cleared with the photo, but without a message if it isn't recognised.
        socialCreditStartExpires: '',
      },
    }),
    bankPic: useDocumentPhoto(
      form,
      async (photoUrl) => {
        const card = await recogniseBankCard(photoUrl)
        return card && { cardNo: card.bank_card_number?.replace(/\s/g, '') }
      },
      { loadingText: '银行卡识别中', documentFields: { cardNo: NOT_RECOGNISED } },
    ),
    checkStandImg: useDocumentPhoto(form),
    merchantPhoto: useDocumentPhoto(form),
    shopInner: useDocumentPhoto(form),
  }
  const photoNames = Object.keys(photos) as ApplicationImage[]
  /** Photos of the signed agreement, up to three pages. */
  const agreement = usePictures(3, { maxPerSelection: 1 })

  function restore({ attachFile = {}, settlement }: Partial<SettleApplication>) {
    const hasLicence = Number(settlement?.haveLicenseNo) === QualificationType.licensed
    for (const name of photoNames) photos[name].restore(attachFile[name])
    agreement.restore((hasLicence && attachFile.agreeProtocol?.split(',')) || [])
  }
  const photoUrls = () =>
    ({
      ...Object.fromEntries(photoNames.map((name) => [name, photos[name].url])),
      agreeProtocol: agreement.list.flatMap((it) => it.url ?? []).join(','),
    }) as PhotoUrls

  return {
    ...photos,
    agreement,
    restore,
    photoUrls,
    /** Doesn't include `agreement`, which has its own `waitForUploads`. */
    isUploading: () => photoNames.some((name) => photos[name].isUploading),
  }
}
export type ApplicationPhotos = ReturnType<typeof useApplicationPhotos>
