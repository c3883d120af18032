import { oneAtATime } from '../oneAtATime'

/** In a browser the app's own page says which release is the newest: it names the code that the app starts with. */
let offer: ((apply: () => void) => void) | undefined

export const onUpdateReady = (ready: typeof offer) => void (offer = ready)

async function isOutdated(): Promise<boolean> {
  const running = document.querySelector('script[type="module"]')?.getAttribute('src')
  const answer = await fetch(location.pathname, { cache: 'no-store' }).catch(() => undefined)
  return running != null && answer?.ok === true && !(await answer.text()).includes(running)
}

export const checkRelease = oneAtATime(async () => {
  if (await isOutdated()) offer?.(() => location.reload())
})
