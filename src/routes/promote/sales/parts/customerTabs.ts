import { type DistributionConfig, SalesCustomerType } from '@/types/distribution'

const { direct, distributor, indirect, own } = SalesCustomerType
const customerTypes = [
  { type: direct, name: '直接客户' },
  { type: distributor, name: '分销客户' },
  { type: indirect, name: '间接客户' },
  { type: own, name: '自购' },
]

/** Returns the tabs for the customer types that the programme distinguishes, in the order of `customerTypes`. */
export function customerTabs({ salesStatisticsMethod, distributionIsSubCommission }: DistributionConfig = {}) {
  const defaultCodes = Number(distributionIsSubCommission) === 1 ? '1,4' : '1,2'
  const codes = String(salesStatisticsMethod || defaultCodes)
    .split(',')
    .map(Number)
  return [{ type: undefined, name: '全部' }, ...customerTypes.filter(({ type }) => codes.includes(type))]
}
