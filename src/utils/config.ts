import { getStorage } from '@/kit/storage'
import type { ConfigKey, ServerConfig } from '@/types/config'
import { fromJson } from './json'

/** The server configuration as the device keeps it; without a stored copy every key is absent. */
export const config = (): ServerConfig => fromJson<ServerConfig>(getStorage('configRes')) ?? {}

/** Whether a flag of the configuration is on: 1 and "1" are, anything else is not. */
export const isOn = (key: ConfigKey, from = config()) => Number(from[key]) === 1
