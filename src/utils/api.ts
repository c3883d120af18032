/**
 * The endpoints and the choice of the store under one name. The app itself imports them from types/endpoints and
 * utils/merchant.
 */
export * from '@/types/endpoints'
export { defaultMerchant, getMerchant, initMerchant, locationShow } from './merchant'
