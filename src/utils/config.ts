import { ref } from 'vue'
import { call, type Outcome } from '@/kit/http'
import { getStorage, setStorage } from '@/kit/storage'
import type { Code } from '@/types/account'
import type { ConfigKey, ServerConfig } from '@/types/config'
import { config_get } from '@/types/endpoints'
import { fromJson } from './json'

/**
 * The stored configuration text and its parsed values. Cached because every row of a list may read the configuration.
 */
let cachedConfig: { text: string; values: ServerConfig } = { text: '', values: {} }
/** Makes `config` reactive, which the storage isn't. */
const changeCount = ref(0)

/**
 * Returns the server configuration from the storage; empty if there is none. Reactive: templates update when a new
 * configuration is stored.
 */
export function config(): ServerConfig {
  void changeCount.value
  const text = getStorage('configRes')
  if (text !== cachedConfig.text) cachedConfig = { text, values: fromJson<ServerConfig>(text) ?? {} }
  return cachedConfig.values
}

/** Whether a configuration value is 1 or "1". */
export const isFlagOn = (key: ConfigKey, values = config()) => Number(values[key]) === 1

export function isWalletOpen(): boolean {
  // This configuration value is JSON itself: '{"isOpenWallet":1}'.
  const walletSettings = fromJson<{ isOpenWallet?: Code }>(String(config().is_open_wallet ?? ''))
  return Number(walletSettings?.isOpenWallet) === 1
}

/** Saves a configuration from the server on the device, and two of its values under storage keys of their own. */
export function storeConfig(newConfig: ServerConfig | undefined) {
  if (!newConfig) return
  const text = JSON.stringify(newConfig)
  setStorage('configRes', text)
  if (text !== cachedConfig.text) changeCount.value++
  setStorage('appName', String(newConfig.CONFIG_PROJECT_TITLE ?? ''))
  setStorage('productDiy', String(newConfig['Product_Foot-Diy'] ?? ''))
}

/** Loads and stores the latest configuration. Unlike `fetchConfig`, never waits for an earlier request that hangs. */
export async function requestConfig(): Promise<Outcome<ServerConfig>> {
  const outcome = await call('GET', config_get)
  if (!outcome.ok) return outcome
  storeConfig(outcome.data)
  return { ok: true, data: config() }
}

let pendingRequest: ReturnType<typeof requestConfig> | undefined
/** Loads and stores the latest configuration. Concurrent callers share one request. */
export const fetchConfig = () => (pendingRequest ??= requestConfig().finally(() => (pendingRequest = undefined)))

/** Loads the configuration only if none is stored, e.g. on pages opened by a deep link. */
export async function ensureConfig() {
  if (!getStorage('configRes')) await fetchConfig()
}
