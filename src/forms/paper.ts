import { onScopeDispose, reactive, ref } from 'vue'
import { loadIng, msg } from '@/kit/notices'
import { choosePictures, uploadPicture } from './formPictures'

interface FormOptions<Field extends string> {
  /** Loading text during text recognition. */
  reading?: string
  /**
   * Fields specific to this document, each with the message shown if it isn't recognised; only the first message is
   * shown. Replacing the photo clears these fields even if the user typed them, so that no data of the old document
   * remains.
   */
  own?: Partial<Record<Field, string>>
}

/**
 * Photo of a document, and the form fields filled from it by text recognition, if any. Replacing the photo clears the
 * fields that were filled from the old one and discards recognition results still in flight. Text typed by the user is
 * kept, except in the `own` fields.
 */
export function usePaper<Field extends string = never>(
  form: NoInfer<Record<Field, string>>,
  read?: (address: string) => Promise<Partial<Record<Field, string>>>,
  { reading = '识别中', own = {} }: FormOptions<Field> = {},
) {
  /** Address of the photo on the server. */
  const address = ref('')
  /** Object URL of the chosen file, shown without a download. */
  const chosen = ref('')
  const isUploading = ref(false)
  let filled: Partial<Record<Field, string>> = {}
  let latest = 0
  /** `own` fields that weren't recognised, so that the user has to type them. */
  const unread = ref<string[]>([])

  function show(file?: File) {
    URL.revokeObjectURL(chosen.value)
    chosen.value = file ? URL.createObjectURL(file) : ''
  }
  const fieldsOf = (values: Partial<Record<Field, string>>) => Object.keys(values) as Field[]
  const ownFields = fieldsOf(own)
  const findUnread = () => (unread.value = ownFields.filter((field) => !form[field]))
  function empty(isFirst: boolean) {
    if (!isFirst) for (const field of ownFields) form[field] = ''
    unread.value = []
    for (const field of fieldsOf(filled)) if (form[field] === filled[field]) form[field] = ''
    filled = {}
  }

  async function upload(file: File, isLatest: () => boolean) {
    isUploading.value = true
    const hide = loadIng('上传中')
    const stored = await uploadPicture(file)
    hide()
    if (!isLatest()) return false
    isUploading.value = false
    if (!stored) return false
    address.value = stored
    show(file)
    return true
  }
  async function recognise(isLatest: () => boolean) {
    if (!read) return
    const before = { ...form }
    const hide = loadIng(reading)
    const found = await read(address.value)
    hide()
    if (!isLatest()) return
    for (const field of fieldsOf(found)) {
      const value = found[field]
      if (!value || form[field] !== before[field]) continue
      form[field] = value
      filled[field] = value
    }
    const [first] = findUnread().flatMap((field) => own[field] || [])
    if (first) msg(first)
  }
  async function choose() {
    const [file] = await choosePictures(1)
    if (!file) return
    const mine = ++latest
    const isFirst = !address.value
    const isLatest = () => mine === latest
    if (!(await upload(file, isLatest))) return
    empty(isFirst)
    await recognise(isLatest)
  }

  /** Initializes with a stored photo; `fields` are the ones that were filled from it. */
  function restore(stored: string | undefined, ...fields: Field[]) {
    address.value = stored ?? ''
    for (const field of fields) filled[field] = form[field]
    if (stored) findUnread()
  }
  /** Discards a recognition result still in flight, because the user has gone on to the next step. */
  const settle = () => void latest++

  onScopeDispose(() => show())

  return reactive({ address, chosen, isUploading, unread, choose, restore, settle })
}
export type Paper = Pick<ReturnType<typeof usePaper>, 'address' | 'chosen' | 'isUploading' | 'unread' | 'choose'>
