/** The server's endpoints by name, and the store that the shop's pages show. */
export * from '@/types/endpoints'
export { defaultMerchant, getMerchant, initMerchant, locationShow } from './merchant'
