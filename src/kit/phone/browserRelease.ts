import { fetchText } from '../appFiles'
import { oneAtATime } from '../oneAtATime'

/** In a browser the app's own page says which release is the newest: it names the code that the app starts with. */
let offer: ((apply: () => void) => void | Promise<void>) | undefined

export const onUpdateReady = (ready: typeof offer) => void (offer = ready)

const startIn = (text = '') => /\/varnolo-[\w-]+\.js/.exec(text)?.[0]

/** Only a page that starts another code is a new release: a gateway or a hotspot answers with one of its own. */
async function isOutdated(): Promise<boolean> {
  const running = startIn(document.querySelector<HTMLScriptElement>('script[type="module"]')?.src)
  const newest = startIn(await fetchText(location.pathname, 'html', { cache: 'no-store' }).catch(() => ''))
  return newest !== undefined && newest !== running
}

/** Ends with the user's answer: other files that can't be had meanwhile raise no second question. */
export const checkRelease = oneAtATime(async () => {
  if (await isOutdated()) await offer?.(() => location.reload())
})
