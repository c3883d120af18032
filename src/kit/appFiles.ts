/** How the app's own files come once it has started: pages, sheets and their styles, each when it is first needed. */

/** A file that hasn't come by then is given up, so that another try can ask anew. */
const PATIENCE = 15_000

/** Browsers may keep what has come in place of these: the next try goes past their cache. */
const spoilt = new Set<string>()

/** Gateways and hotspots may answer with a page of their own, so the type of an answer has to be right. */
export async function fetchText(address: string, type: 'javascript' | 'css' | 'html', init?: RequestInit) {
  const stop = new AbortController()
  const timer = setTimeout(() => stop.abort(), PATIENCE)
  try {
    const cache = spoilt.has(address) ? 'reload' : 'default'
    const answer = await fetch(address, { cache, ...init, signal: stop.signal })
    const isMeant = answer.ok && answer.headers.get('content-type')?.includes(type)
    if (!isMeant) {
      spoilt.add(address)
      throw new Error(`${address} is no ${type}`)
    }
    return await answer.text()
  } finally {
    clearTimeout(timer)
  }
}

/** Leaves the code in the browser's cache, for the `import()` that follows. */
const fetchCode = async (address: string) => void (await fetchText(address, 'javascript'))

/** Styles stand in the order in which they were first asked for, whenever they come. */
const places = new Map<string, HTMLStyleElement>()
async function fetchStyles(address: string) {
  const place = places.get(address) ?? document.head.appendChild(document.createElement('style'))
  places.set(address, place)
  place.textContent = await fetchText(address, 'css')
}

/** Whether a file has come with the start of the app. */
const isThere = (address: string) =>
  document.head.querySelector(`script[src="${address}"], link[rel="stylesheet"][href="${address}"]`) !== null

/** What has come, or is on its way. */
const files = new Map<string, Promise<void>>()
function bringFile(name: string): Promise<void> | undefined {
  const address = import.meta.env.BASE_URL + name
  if (files.has(name) || isThere(address)) return files.get(name)
  const coming = name.endsWith('.css') ? fetchStyles(address) : fetchCode(address)
  files.set(name, coming)
  coming.catch(() => files.delete(name))
  return coming
}

/**
 * What each `import()` of the built app does (tools/fetchFirst). Many browsers never ask again for code whose import has
 * failed, nor for the files it shares with other pages: so it begins only when all of them are there.
 */
export async function bring<Code>(load: () => Promise<Code>, names: string[] = []): Promise<Code> {
  await Promise.all(names.map(bringFile))
  return load()
}

let lost = () => {}
export const onLost = (act: typeof lost) => void (lost = act)

/** For code that a tap has asked for: when it can't be had, a new release may have taken its place, and is offered. */
export async function needed<Code>(code: Promise<Code>): Promise<Code> {
  try {
    return await code
  } catch (error) {
    lost()
    throw error
  }
}
