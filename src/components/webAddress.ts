/** The full address of a web page. Other addresses, "javascript:" above all, would run inside the app. */
export function webAddress(text = ''): URL | undefined {
  if (!text) return undefined
  try {
    const address = new URL(text, location.href)
    return /^https?:$/.test(address.protocol) ? address : undefined
  } catch {
    return undefined
  }
}
