import type { Account } from '../accounts'
import { SAMPLE_MOBILE } from '../accounts'

/** A test account. Signing in with any other phone number creates a new user. */
export interface SamplePerson {
  mobile: string
  nickName: string
  role: string
  /** Description shown on the page of links. */
  sampleData: string
  isSeller?: true
  permissions?: Pick<Account, 'listMerchant' | 'listShopBase' | 'isDistriUser'>
}

const BUND_STORE_ID = 2
const DEFAULT_STORE_ID = 1
const BASEMENT_SHOP_ID = 12

/** One account for each role, starting with the sample user. */
export const samplePeople: SamplePerson[] = [
  {
    mobile: SAMPLE_MOBILE,
    nickName: '唱片散步者',
    role: '买家',
    sampleData: '每种状态的订单、评分与收藏、优惠券、余额和积分',
  },
  {
    mobile: '13800000002',
    nickName: '黑胶老唐',
    role: '卖家',
    sampleData: '在售的二手唱片、卖出的订单、等待回复的出价和未读通知',
    isSeller: true,
  },
  {
    mobile: '13800000003',
    nickName: '外滩店员小周',
    role: '门店店员',
    sampleData: '外滩唱片行，买家可以选它自提',
    permissions: { listMerchant: [{ id: BUND_STORE_ID }] },
  },
  {
    mobile: '13800000004',
    nickName: '迟到的鼓手',
    role: '认证艺人',
    sampleData: '艺人标识、动态与粉丝',
  },
  {
    mobile: '13800000005',
    nickName: '阿森的地下室',
    role: '推广员与小店店主',
    sampleData: '开在默认门店里的小店、小店服务费、实体店标识',
    permissions: { listShopBase: [{ id: BASEMENT_SHOP_ID, merchant_id: DEFAULT_STORE_ID }], isDistriUser: 2 },
  },
  {
    mobile: '13800000006',
    nickName: '小镇唱片架',
    role: '审核中的卖家',
    sampleData: '已提交的商家信息，还在审核',
    isSeller: true,
  },
  {
    mobile: '13800000007',
    nickName: '封套收集者',
    role: '新卖家',
    sampleData: '还没有提交商家信息',
    isSeller: true,
  },
]
