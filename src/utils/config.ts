import { getStorage, setStorage } from '@/kit/storage'
import type { Code } from '@/types/account'
import type { ConfigKey, ServerConfig } from '@/types/config'
import { fromJson } from './json'

/** The server configuration as the device keeps it; without a stored copy every key is absent. */
export const config = (): ServerConfig => fromJson<ServerConfig>(getStorage('configRes')) ?? {}

/** Whether a flag of the configuration is on: 1 and "1" are, anything else is not. */
export const isOn = (key: ConfigKey, from = config()) => Number(from[key]) === 1

/** Whether users have a wallet to pay from. */
export const isWalletOpen = (from = config()) =>
  Number(fromJson<{ isOpenWallet?: Code }>(String(from.is_open_wallet ?? ''))?.isOpenWallet) === 1

/** Keeps a fresh configuration on the device, with the two values that are read on their own. */
export function keepConfig(answer: ServerConfig) {
  setStorage('configRes', JSON.stringify(answer))
  setStorage('appName', String(answer.CONFIG_PROJECT_TITLE ?? ''))
  setStorage('productDiy', String(answer['Product_Foot-Diy'] ?? ''))
}
