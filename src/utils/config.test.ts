import { expect, test } from 'vitest'
import { computed } from 'vue'
import { connect } from '../../tests/support/app'
import { config_get } from '@/types/endpoints'
import { fetchConfig, config, ensureConfig } from './config'

test('loads the configuration once for all pages, and updates pages that already show it', async () => {
  const { network, requestsTo } = connect()
  const title = computed(() => config().CONFIG_PROJECT_TITLE)
  network.responses[config_get] = { CONFIG_PROJECT_TITLE: '唱片行' }
  await Promise.all([ensureConfig(), fetchConfig()])
  await ensureConfig()
  expect([title.value, requestsTo(config_get).length]).toEqual(['唱片行', 1])

  network.responses[config_get] = { CONFIG_PROJECT_TITLE: '新店' }
  await fetchConfig()
  network.isDown = true
  expect((await fetchConfig()).ok).toBe(false)
  expect(title.value).toBe('新店')
})
