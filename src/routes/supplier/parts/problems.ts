/**
 * Validation of an application to the payment partner. Each function checks one part of the form and returns the first
 * error message, if there is one.
 */
import { firstErrorMessage } from '@/forms/checks'
import { isMobile } from '@/utils/texts'
import { hasLicence, type SettleFormValues } from './application'
import type { ApplicationPhotos } from './useApplicationPhotos'

const isBlank = (text: string) => !text.trim()
const UPLOADING = '照片正在上传，请稍候'

export const contactProblem = ({ name, phone, email }: SettleFormValues) =>
  firstErrorMessage(
    [isBlank(name), '姓名不能为空'],
    [!phone, '联系人手机号不能为空'],
    [!isMobile(phone), '请填写正确的联系人手机号'],
    [isBlank(email), '邮箱不能为空'],
  )

export const businessProblem = (form: SettleFormValues, photos: ApplicationPhotos) =>
  firstErrorMessage(
    [!form.mcc, '请选择商户类型'],
    [isBlank(form.merchantName), '请填写注册名称'],
    [!form.cityAddress, '请选择经营地区'],
    [isBlank(form.address), '请填写详细地址'],
    [form.address.trim().length < 6, '详细地址要求6-200字符之间'],
    [!form.lat, '请选择经营坐标'],
    [photos.isUploading(), UPLOADING],
    [!photos.legalPersonidPositivePic.url, '请上传身份证人像面'],
    [!photos.legalPersonidOppositePic.url, '请上传身份证国徽面'],
    [isBlank(form.legalCertName), '姓名不能为空'],
    [isBlank(form.legalCertId), '身份证号不能为空'],
    [!form.legalCertIdExpires, '身份证有效期不能为空'],
    ...(hasLicence(form) ? licenceChecks(form, photos) : []),
    // Individuals must sign the agreement, too, although their application is sent without it.
    [!photos.agreement.list.length, '开户许可协议不能为空'],
  )
const licenceChecks = (form: SettleFormValues, photos: ApplicationPhotos): [boolean, string][] => [
  [!photos.licensePic.url, '营业执照不能为空'],
  [isBlank(form.socialCreditCode), '统一社会信用码不能为空'],
  [isBlank(form.legalPerson), '营业执照法人不能为空'],
  [!form.socialCreditCodeExpires, '营业执照到期时间不能为空'],
  [isBlank(form.businessScope), '经营范围不能为空'],
  [!photos.checkStandImg.url, '收银台照片不能为空'],
  [!photos.merchantPhoto.url, '商户门头照不能为空'],
  [!photos.shopInner.url, '商铺内部照片不能为空'],
]

export const accountProblem = (
  { cardIds, bankName, cardNo, legalMp }: SettleFormValues,
  { bankPic }: ApplicationPhotos,
) =>
  firstErrorMessage(
    [!cardIds.length, '请选择银行卡所在地区'],
    [bankPic.isUploading, UPLOADING],
    [!bankPic.url, '请上传银行卡照片'],
    [!bankName, '请选择开户行'],
    [isBlank(cardNo), '请填写银行卡号'],
    [!legalMp, '请填写银行卡预留手机号'],
  )
