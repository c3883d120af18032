import { ref } from 'vue'
import { call, type Outcome } from '@/kit/http'
import { getStorage, setStorage } from '@/kit/storage'
import type { Code } from '@/types/account'
import type { ConfigKey, ServerConfig } from '@/types/config'
import { config_get } from '@/types/endpoints'
import { fromJson } from './json'

/** Parsed configuration, cached because every row of a list may read it. */
let cached: { text: string; values: ServerConfig } = { text: '', values: {} }
const changes = ref(0)

/**
 * Returns the server configuration from the storage; empty if there is none. Reactive: templates update when a new
 * configuration is stored.
 */
export function config(): ServerConfig {
  void changes.value
  const text = getStorage('configRes')
  if (text !== cached.text) cached = { text, values: fromJson<ServerConfig>(text) ?? {} }
  return cached.values
}

/** Whether a flag of the configuration is on (1 or "1"). */
export const isFlagOn = (key: ConfigKey, from = config()) => Number(from[key]) === 1

export const isWalletOpen = () =>
  Number(fromJson<{ isOpenWallet?: Code }>(String(config().is_open_wallet ?? ''))?.isOpenWallet) === 1

/**
 * Stores a new configuration, and separately the two values that have their own storage keys. An empty response changes
 * nothing.
 */
export function keepConfig(answer: ServerConfig | undefined) {
  if (!answer) return
  const text = JSON.stringify(answer)
  setStorage('configRes', text)
  if (text !== cached.text) changes.value++
  setStorage('appName', String(answer.CONFIG_PROJECT_TITLE ?? ''))
  setStorage('productDiy', String(answer['Product_Foot-Diy'] ?? ''))
}

async function requestConfig(): Promise<Outcome<ServerConfig>> {
  const answer = await call('GET', config_get)
  if (!answer.ok) return answer
  keepConfig(answer.data)
  return { ok: true, data: config() }
}

let pendingRequest: ReturnType<typeof requestConfig> | undefined
/** Loads and stores the latest configuration. Concurrent callers share one request. */
export const fetchConfig = () => (pendingRequest ??= requestConfig().finally(() => (pendingRequest = undefined)))

/** Loads the configuration only if none is stored, e.g. on pages opened by a deep link. */
export async function ensureConfig() {
  if (!getStorage('configRes')) await fetchConfig()
}
