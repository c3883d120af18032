import { execFileSync } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright-core'

const COMMANDS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']
const OTHER_PATHS = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
]

function canRun(file: string) {
  try {
    accessSync(file, constants.X_OK)
    return true
  } catch {
    return false
  }
}

function findInstalled(): string | undefined {
  const onPath = (process.env.PATH ?? '')
    .split(delimiter)
    .flatMap((folder) => COMMANDS.map((name) => join(folder, name)))
  return [...onPath, ...OTHER_PATHS, chromium.executablePath()].find(canRun)
}

function install() {
  const run = (command: string, ...args: string[]) => execFileSync(command, args, { stdio: 'inherit' })
  if (canRun('/usr/bin/apt-get') && process.getuid?.() === 0) {
    run('apt-get', 'update', '-qq')
    run('apt-get', 'install', '-y', '-qq', 'chromium', 'fonts-noto-cjk')
  } else {
    run(process.execPath, join('node_modules', 'playwright-core', 'cli.js'), 'install', 'chromium')
  }
}

/**
 * Returns the browser for the browser tests and measurements: the one in CHROMIUM, one on this machine, or one
 * installed now.
 */
export function findChromium(): string {
  const configuredPath = process.env.CHROMIUM
  if (configuredPath) {
    if (canRun(configuredPath)) return configuredPath
    throw new Error(`CHROMIUM names ${configuredPath}, which can't be run.`)
  }
  const installedPath = findInstalled()
  if (installedPath) return installedPath
  console.info('No Chromium or Chrome on this machine: installing one for the browser tests.')
  try {
    install()
  } catch {
    // The command has printed the reason. The error below tells the user what to do.
  }
  const installed = findInstalled()
  if (installed) return installed
  throw new Error('No Chromium or Chrome found, and none could be installed. Install one, or name it in CHROMIUM.')
}
