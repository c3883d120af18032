import type { SettleApplication } from '../../../src/types/onboarding'
import type { Account } from '../../users/accounts'

const PICTURE_FOLDER = '/pictures/static'

/**
 * Application of a sample seller to the payment partner, as a company with a business licence or as a private person.
 */
export function sampleSettleApplication(
  { id, nickName, mobile = '' }: Account,
  hasLicence: boolean,
): SettleApplication {
  const legalName = '林森'
  return {
    supplierId: id,
    platformId: 11,
    name: legalName,
    phone: mobile,
    settlement: {
      email: `seller${id}@example.com`,
      haveLicenseNo: hasLicence ? 1 : 2,
      merchantName: `${nickName}工作室`,
      provCode: '330000',
      areaCode: '330100',
      countryCode: '330105',
      address: '小河直街 18 号 2 幢 301',
      legalCertName: legalName,
      legalCertId: '330100199203150017',
      legalCertIdExpires: '2039-05-20',
      legalCertStartExpires: '2019-05-20',
      bankAcctType: hasLicence ? 1 : 2,
      cardNo: '6225882136906402',
      bankName: '招商银行杭州分行营业部',
      bankCode: '030800003301101',
      clearingCode: '030800003301',
      cardName: legalName,
      legalMp: mobile,
      province: '0033',
      city: '3301',
      lat: '30.32',
      lng: '120.14',
      ...(hasLicence && {
        socialCreditCode: '92330105MA2K00017X',
        legalPerson: legalName,
        socialCreditCodeExpires: '9999-12-31',
        socialCreditStartExpires: '2018-04-02',
        businessScope: '唱片、音像制品与图书的零售；二手唱片寄售；唱片养护用品的销售',
      }),
    },
    attachFile: {
      legalPersonidPositivePic: `${PICTURE_FOLDER}/paper/id_front.png`,
      legalPersonidOppositePic: `${PICTURE_FOLDER}/paper/id_back.png`,
      bankPic: `${PICTURE_FOLDER}/paper/bank.png`,
      ...(hasLicence && {
        licensePic: `${PICTURE_FOLDER}/paper/license.png`,
        checkStandImg: '/pictures/photo/shelf-1.svg',
        merchantPhoto: '/pictures/photo/window-2.svg',
        shopInner: '/pictures/photo/shelf-3.svg',
        agreeProtocol: '/pictures/photo/window-4.svg,/pictures/photo/window-5.svg',
      }),
    },
    bizContent: { mcc: hasLicence ? '[5300,5302]' : '[5300,5301]' },
  }
}
