import { onScopeDispose, reactive, ref } from 'vue'
import { loadIng, msg } from '@/kit/notices'
import { choosePictures, uploadPicture } from './formPictures'

interface FormOptions<Field extends string> {
  /** Loading text during text recognition. */
  loadingText?: string
  /**
   * Fields specific to this document, each with the message shown if it isn't recognised; only the first message is
   * shown. Replacing the photo clears these fields even if the user typed them, so that no data of the old document
   * remains.
   */
  documentFields?: Partial<Record<Field, string>>
}

/**
 * Photo of a document, and the form fields filled from it by text recognition, if any. Replacing the photo clears the
 * fields that were filled from the old one and discards recognition results still in flight. Text typed by the user is
 * kept, except in the `documentFields`.
 */
export function useDocumentPhoto<Field extends string = never>(
  form: NoInfer<Record<Field, string>>,
  recogniseFields?: (address: string) => Promise<Partial<Record<Field, string>>>,
  { loadingText = '识别中', documentFields = {} }: FormOptions<Field> = {},
) {
  /** Address of the photo on the server. */
  const url = ref('')
  /** Object URL of the chosen file, shown without a download. */
  const previewUrl = ref('')
  const isUploading = ref(false)
  let filled: Partial<Record<Field, string>> = {}
  let latestUpload = 0
  /** `documentFields` that weren't recognised, so that the user has to type them. */
  const unrecognisedFields = ref<string[]>([])

  function show(file?: File) {
    URL.revokeObjectURL(previewUrl.value)
    previewUrl.value = file ? URL.createObjectURL(file) : ''
  }
  const fieldsOf = (values: Partial<Record<Field, string>>) => Object.keys(values) as Field[]
  const documentFieldNames = fieldsOf(documentFields)
  const findUnrecognisedFields = () => (unrecognisedFields.value = documentFieldNames.filter((field) => !form[field]))
  function clearRecognisedValues(isFirst: boolean) {
    if (!isFirst) for (const field of documentFieldNames) form[field] = ''
    unrecognisedFields.value = []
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
    url.value = stored
    show(file)
    return true
  }
  async function recognise(isLatest: () => boolean) {
    if (!recogniseFields) return
    const before = { ...form }
    const hide = loadIng(loadingText)
    const recognised = await recogniseFields(url.value)
    hide()
    if (!isLatest()) return
    for (const field of fieldsOf(recognised)) {
      const value = recognised[field]
      if (!value || form[field] !== before[field]) continue
      form[field] = value
      filled[field] = value
    }
    const [first] = findUnrecognisedFields().flatMap((field) => documentFields[field] || [])
    if (first) msg(first)
  }
  async function choose() {
    const [file] = await choosePictures(1)
    if (!file) return
    const uploadNumber = ++latestUpload
    const isFirst = !url.value
    const isLatest = () => uploadNumber === latestUpload
    if (!(await upload(file, isLatest))) return
    clearRecognisedValues(isFirst)
    await recognise(isLatest)
  }

  /** Initializes with a stored photo; `fields` are the ones that were filled from it. */
  function restore(stored: string | undefined, ...fields: Field[]) {
    url.value = stored ?? ''
    for (const field of fields) filled[field] = form[field]
    if (stored) findUnrecognisedFields()
  }
  /** Discards a recognition result still in flight, because the user has gone on to the next step. */
  const discardRecognition = () => void latestUpload++

  onScopeDispose(() => show())

  return reactive({ url, previewUrl, isUploading, unrecognisedFields, choose, restore, discardRecognition })
}
export type DocumentPhoto = Pick<
  ReturnType<typeof useDocumentPhoto>,
  'url' | 'previewUrl' | 'isUploading' | 'unrecognisedFields' | 'choose'
>
