import { fetchText } from '../appFiles'
import { oneAtATime } from '../oneAtATime'

/**
 * Detects new releases in a browser: `index.html` on the server then references an entry script with another content
 * hash than the running one.
 */
let onUpdateFound: ((apply: () => void) => void | Promise<void>) | undefined

export const onUpdateReady = (ready: typeof onUpdateFound) => void (onUpdateFound = ready)

const findEntryScript = (text = '') => /\/varnolo-[\w-]+\.js/.exec(text)?.[0]

/**
 * A response without an entry script doesn't count as a new release: gateways and Wi-Fi login pages respond with pages
 * of their own.
 */
async function isOutdated(): Promise<boolean> {
  const runningScript = findEntryScript(document.querySelector<HTMLScriptElement>('script[type="module"]')?.src)
  const newestScript = findEntryScript(
    await fetchText(location.pathname, 'html', { cache: 'no-store' }).catch(() => ''),
  )
  return newestScript !== undefined && newestScript !== runningScript
}

/** Runs until the user has answered, so that further files that can't be loaded don't open a second dialog. */
export const checkRelease = oneAtATime(async () => {
  if (await isOutdated()) await onUpdateFound?.(() => location.reload())
})
