import { expect, test } from 'vitest'
import { computed } from 'vue'
import { connect } from '../../tests/support/app'
import { config_get } from '@/types/endpoints'
import { fetchConfig, config, ensureConfig } from './config'

test('concurrent callers share one configuration request', async () => {
  const { network, requestsTo } = connect()
  network.responses[config_get] = { CONFIG_PROJECT_TITLE: '唱片行' }
  await Promise.all([ensureConfig(), fetchConfig()])
  await ensureConfig()
  expect(config().CONFIG_PROJECT_TITLE).toBe('唱片行')
  expect(requestsTo(config_get)).toHaveLength(1)
})

test('pages show a new configuration as soon as it is loaded, and keep it when a later request fails', async () => {
  const { network } = connect()
  const title = computed(() => config().CONFIG_PROJECT_TITLE)
  network.responses[config_get] = { CONFIG_PROJECT_TITLE: '唱片行' }
  await fetchConfig()
  expect(title.value).toBe('唱片行')

  network.responses[config_get] = { CONFIG_PROJECT_TITLE: '新店' }
  await fetchConfig()
  expect(title.value).toBe('新店')
  network.isDown = true
  expect((await fetchConfig()).ok).toBe(false)
  expect(title.value).toBe('新店')
})
