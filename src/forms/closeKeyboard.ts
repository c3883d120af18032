/** Code of keys that an input method handles. Safari has already reset `isComposing` when it reports them. */
const INPUT_METHOD_KEY = 229

/**
 * Closes the phone's keyboard when the user presses Enter. For fields of long forms, with `@keydown.enter.prevent`: Enter
 * would otherwise submit a form that the user is still filling in.
 */
export function closeKeyboard({ target, isComposing, keyCode }: KeyboardEvent) {
  // While Chinese characters are being entered, Enter accepts them.
  if (!isComposing && keyCode !== INPUT_METHOD_KEY) (target as HTMLElement).blur()
}
