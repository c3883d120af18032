import type { Account } from '../accounts'
import { SAMPLE_MOBILE } from '../accounts'

/** A test account. Signing in with any other phone number creates a new user. */
export interface SamplePerson {
  mobile: string
  nickName: string
  role: string
  /** Description of the account's sample data for the page of links. */
  has: string
  sells?: true
  rights?: Pick<Account, 'listMerchant' | 'listShopBase' | 'isDistriUser'>
}

const BUND = 2
const DEFAULT_STORE = 1
const BASEMENT = 12

/** One account for each role, starting with the sample user. */
export const samplePeople: SamplePerson[] = [
  {
    mobile: SAMPLE_MOBILE,
    nickName: '唱片散步者',
    role: '买家',
    has: '每种状态的订单、评分与收藏、优惠券、余额和积分',
  },
  {
    mobile: '13800000002',
    nickName: '黑胶老唐',
    role: '卖家',
    has: '在售的二手唱片、卖出的订单、等待回复的出价和未读通知',
    sells: true,
  },
  {
    mobile: '13800000003',
    nickName: '外滩店员小周',
    role: '门店店员',
    has: '外滩唱片行，买家可以选它自提',
    rights: { listMerchant: [{ id: BUND }] },
  },
  {
    mobile: '13800000004',
    nickName: '迟到的鼓手',
    role: '认证艺人',
    has: '艺人标识、动态与粉丝',
  },
  {
    mobile: '13800000005',
    nickName: '阿森的地下室',
    role: '推广员与小店店主',
    has: '开在默认门店里的小店、小店服务费、实体店标识',
    rights: { listShopBase: [{ id: BASEMENT, merchant_id: DEFAULT_STORE }], isDistriUser: 2 },
  },
  {
    mobile: '13800000006',
    nickName: '小镇唱片架',
    role: '审核中的卖家',
    has: '已提交的商家信息，还在审核',
    sells: true,
  },
  {
    mobile: '13800000007',
    nickName: '封套收集者',
    role: '新卖家',
    has: '还没有提交商家信息',
    sells: true,
  },
]
