/** Resolves when the app is visible: immediately, or as soon as the user returns to it. */
export async function whenVisible(): Promise<void> {
  while (document.hidden)
    await new Promise((resolve) => document.addEventListener('visibilitychange', resolve, { once: true }))
}
