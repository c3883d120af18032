/** Parses the URL of a web page. Returns undefined for other protocols: "javascript:" would run inside the app. */
export function parseWebUrl(text = ''): URL | undefined {
  if (!text) return undefined
  try {
    const address = new URL(text, location.href)
    return /^https?:$/.test(address.protocol) ? address : undefined
  } catch {
    return undefined
  }
}
