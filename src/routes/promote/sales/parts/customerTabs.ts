import { type DistributionConfig, SalesCustomerType } from '@/types/distribution'

const { direct, distributor, indirect, own } = SalesCustomerType
const customerTypes = [
  { type: direct, name: '直接客户' },
  { type: distributor, name: '分销客户' },
  { type: indirect, name: '间接客户' },
  { type: own, name: '自购' },
]

/** Returns the tab for all customers, and one for each customer type that the programme distinguishes. */
export function customerTabs({ salesStatisticsMethod, distributionIsSubCommission }: DistributionConfig = {}) {
  const defaultTypes: number[] = Number(distributionIsSubCommission) === 1 ? [direct, own] : [direct, distributor]
  const types = salesStatisticsMethod ? String(salesStatisticsMethod).split(',').map(Number) : defaultTypes
  return [{ type: undefined, name: '全部' }, ...customerTypes.filter(({ type }) => types.includes(type))]
}
