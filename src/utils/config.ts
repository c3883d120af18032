import { ref } from 'vue'
import { call, type Outcome } from '@/kit/http'
import { getStorage, setStorage } from '@/kit/storage'
import type { Code } from '@/types/account'
import type { ConfigKey, ServerConfig } from '@/types/config'
import { config_get } from '@/types/endpoints'
import { fromJson } from './json'

/** The stored text and what it says, kept because every row of a list may ask. */
let known: { text: string; says: ServerConfig } = { text: '', says: {} }
const changes = ref(0)

/** The server configuration as the device keeps it; without a stored copy every key is absent. Templates follow a new one. */
export function config(): ServerConfig {
  void changes.value
  const text = getStorage('configRes')
  if (text !== known.text) known = { text, says: fromJson<ServerConfig>(text) ?? {} }
  return known.says
}

/** Whether a flag of the configuration is on: 1 and "1" are, anything else is not. */
export const isOn = (key: ConfigKey, from = config()) => Number(from[key]) === 1

/** Whether users have a wallet to pay from. */
export const isWalletOpen = () =>
  Number(fromJson<{ isOpenWallet?: Code }>(String(config().is_open_wallet ?? ''))?.isOpenWallet) === 1

/** Keeps a fresh configuration on the device, with the two values that are read on their own. An empty answer changes nothing. */
export function keepConfig(answer: ServerConfig | undefined) {
  if (!answer) return
  const text = JSON.stringify(answer)
  setStorage('configRes', text)
  if (text !== known.text) changes.value++
  setStorage('appName', String(answer.CONFIG_PROJECT_TITLE ?? ''))
  setStorage('productDiy', String(answer['Product_Foot-Diy'] ?? ''))
}

async function fetchConfig(): Promise<Outcome<ServerConfig>> {
  const answer = await call('GET', config_get)
  if (!answer.ok) return answer
  keepConfig(answer.data)
  return { ok: true, data: config() }
}

let asking: ReturnType<typeof fetchConfig> | undefined
/** Asks for the newest configuration, once for all who wait for it, and keeps it: `config()` then tells it everywhere. */
export const askConfig = () => (asking ??= fetchConfig().finally(() => (asking = undefined)))

/** The same only where there is none yet: who comes by a link has not seen the home tab. */
export async function ensureConfig() {
  if (!getStorage('configRes')) await askConfig()
}
