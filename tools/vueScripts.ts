// The linter has type information for .ts files only. This copies the scripts of all components to .ts files, with the
// same line numbers, and adds a tsconfig.json with which their imports resolve.
import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'

const FOLDER = '.cache/scripts'

rmSync(FOLDER, { recursive: true, force: true })
for (const name of readdirSync('src', { recursive: true, encoding: 'utf8' })) {
  if (!name.endsWith('.vue')) continue
  const component = readFileSync(join('src', name), 'utf8')
  const [, templateBefore = '', script = ''] = /^(.*?<script[^>]*>)(.*?)<\/script>/s.exec(component) ?? []
  const copy = join(FOLDER, 'src', `${name}.ts`)
  mkdirSync(dirname(copy), { recursive: true })
  writeFileSync(copy, templateBefore.replaceAll(/[^\n]/g, '') + script)
}

const compilerOptions = { rootDirs: ['../../src', 'src'], paths: { '@/*': ['../../src/*', './src/*'] } }
writeFileSync(
  join(FOLDER, 'tsconfig.json'),
  JSON.stringify({ extends: '../../tsconfig.json', compilerOptions, include: ['src'] }),
)
