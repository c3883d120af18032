import { expect, test } from 'vitest'
import { computed } from 'vue'
import { connect } from '../../tests/support/app'
import { config_get } from '@/types/endpoints'
import { askConfig, config, ensureConfig } from './config'

test('what one page asks for, all others know, also those that show it already', async () => {
  const { line, sentTo } = connect()
  const title = computed(() => config().CONFIG_PROJECT_TITLE)
  line.answers[config_get] = { CONFIG_PROJECT_TITLE: '唱片行' }
  await Promise.all([ensureConfig(), askConfig()])
  await ensureConfig()
  expect([title.value, sentTo(config_get).length]).toEqual(['唱片行', 1])

  line.answers[config_get] = { CONFIG_PROJECT_TITLE: '新店' }
  await askConfig()
  line.down = true
  expect((await askConfig()).ok).toBe(false)
  expect(title.value).toBe('新店')
})
