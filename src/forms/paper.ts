import { onScopeDispose, reactive, ref } from 'vue'
import { loadIng, msg } from '@/kit/notices'
import { choosePictures, uploadPicture } from './formPictures'

interface Manner<Field extends string> {
  /** Said while it is being read. */
  reading?: string
  /**
   * Fields that describe this very paper, each with what the user reads when it can't be read: the first of these texts
   * counts. Another photo takes with it what was typed there as well, so that nothing of the old paper is left.
   */
  own?: Partial<Record<Field, string>>
}

/**
 * The photo of a paper, and the fields of the form that are read from it, if there are any. When another photo takes its
 * place, what the old one had filled in goes with it, and an answer about the old one comes too late. What the user has typed
 * stays, except in the paper's own fields.
 */
export function usePaper<Field extends string = never>(
  form: NoInfer<Record<Field, string>>,
  read?: (address: string) => Promise<Partial<Record<Field, string>>>,
  { reading = '识别中', own = {} }: Manner<Field> = {},
) {
  /** Where the server keeps the photo. */
  const address = ref('')
  /** The file itself, so that it is there at once. */
  const chosen = ref('')
  const isUploading = ref(false)
  let filled: Partial<Record<Field, string>> = {}
  let latest = 0
  /** Own fields that the photo didn't tell, so the user has to type them. */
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

  /** Starts with a stored photo, and the fields that it had filled in. */
  function restore(stored: string | undefined, ...fields: Field[]) {
    address.value = stored ?? ''
    for (const field of fields) filled[field] = form[field]
    if (stored) findUnread()
  }
  /** What is still being read doesn't count any more: the user has gone on. */
  const settle = () => void latest++

  onScopeDispose(() => show())

  return reactive({ address, chosen, isUploading, unread, choose, restore, settle })
}
export type Paper = Pick<ReturnType<typeof usePaper>, 'address' | 'chosen' | 'isUploading' | 'unread' | 'choose'>
