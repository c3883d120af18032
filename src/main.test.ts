import { createHash } from 'node:crypto'
import { expect, test } from 'vitest'
import deploymentGuide from '../docs/running.md?raw'
import indexHtml from '../index.html?raw'

test('the content security policy in docs/running.md allows the inline script of index.html', () => {
  const [script = ''] = /(?<=<script>)[^]*?(?=<\/script>)/.exec(indexHtml) ?? []
  const [allowedHash] = /(?<='sha256-).*?(?=')/.exec(deploymentGuide) ?? []
  expect(allowedHash).toBe(createHash('sha256').update(script).digest('base64'))
})
