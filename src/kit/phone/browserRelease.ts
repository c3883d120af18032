import { fetchText } from '../appFiles'
import { oneAtATime } from '../oneAtATime'

let offerUpdate: ((restart: () => void) => void | Promise<void>) | undefined
/** Sets the callback that offers the user to restart the app with a new release. */
export const onUpdateReady = (callback: typeof offerUpdate) => void (offerUpdate = callback)

/** Returns the name of the app's main script, which contains a content hash. */
const findEntryScript = (text = '') => /\/varnolo-[\w-]+\.js/.exec(text)?.[0]

/** Whether `index.html` on the server references another main script. Wi-Fi login pages don't reference any. */
async function isOutdated(): Promise<boolean> {
  const runningScript = findEntryScript(document.querySelector<HTMLScriptElement>('script[type="module"]')?.src)
  const newestScript = findEntryScript(
    await fetchText(location.pathname, 'html', { cache: 'no-store' }).catch(() => ''),
  )
  return newestScript !== undefined && newestScript !== runningScript
}

/** Offers a restart if there is a new release. Ignores further calls until the user has answered. */
export const checkRelease = oneAtATime(async () => {
  if (await isOutdated()) await offerUpdate?.(() => location.reload())
})
