import { onScopeDispose, reactive, ref } from 'vue'
import { loadIng, msg } from '@/kit/toasts'
import { choosePictures, uploadPicture } from './formPictures'

interface DocumentOptions<Field extends string> {
  /** Shown during text recognition. */
  loadingText?: string
  /**
   * Fields that describe this document only, such as its number, each with the message shown if it isn't recognised. If
   * several fields aren't recognised, only the first message is shown. Replacing the photo clears these fields even if
   * the user typed them, so that no data of the old document remains.
   */
  documentFields?: Partial<Record<Field, string>>
}

/**
 * Photo of a document in a form. `recogniseFields` can read form fields from it; it returns undefined after showing an
 * error message. Replacing the photo clears the fields that were filled from the old one and discards recognition
 * results still in flight. Text typed by the user is kept, except in the `documentFields`.
 */
export function useDocumentPhoto<Field extends string = never>(
  form: NoInfer<Record<Field, string>>,
  recogniseFields?: (url: string) => Promise<Partial<Record<Field, string>> | undefined>,
  { loadingText = '识别中', documentFields = {} }: DocumentOptions<Field> = {},
) {
  /** URL of the photo on the server; empty until there is one. */
  const url = ref('')
  /** Object URL of the chosen file, shown without a download. */
  const previewUrl = ref('')
  const isUploading = ref(false)
  let recognisedValues: Partial<Record<Field, string>> = {}
  let latestUploadNumber = 0
  /** `documentFields` that are empty after recognition, so that the user has to type them. */
  const unrecognisedFields = ref<string[]>([])

  function setPreview(file?: File) {
    URL.revokeObjectURL(previewUrl.value)
    previewUrl.value = file ? URL.createObjectURL(file) : ''
  }
  const fieldNamesOf = (values: Partial<Record<Field, string>>) => Object.keys(values) as Field[]
  const documentFieldNames = fieldNamesOf(documentFields)
  function updateUnrecognisedFields(): Field[] {
    const emptyFields = documentFieldNames.filter((field) => !form[field])
    unrecognisedFields.value = emptyFields
    return emptyFields
  }
  /** The first photo doesn't clear the `documentFields`: the user may have typed them from the same document. */
  function clearRecognisedValues(isFirstPhoto: boolean) {
    if (!isFirstPhoto) for (const field of documentFieldNames) form[field] = ''
    unrecognisedFields.value = []
    for (const field of fieldNamesOf(recognisedValues)) if (form[field] === recognisedValues[field]) form[field] = ''
    recognisedValues = {}
  }

  async function upload(file: File, isLatest: () => boolean) {
    isUploading.value = true
    const hideLoading = loadIng('上传中')
    const storedUrl = await uploadPicture(file)
    hideLoading()
    if (!isLatest()) return false
    isUploading.value = false
    if (!storedUrl) return false
    url.value = storedUrl
    setPreview(file)
    return true
  }
  async function recognise(isLatest: () => boolean) {
    if (!recogniseFields) return
    const valuesBeforeRecognition = { ...form }
    const hideLoading = loadIng(loadingText)
    const recognised = await recogniseFields(url.value)
    hideLoading()
    if (!isLatest()) return
    if (!recognised) return void updateUnrecognisedFields()
    for (const field of fieldNamesOf(recognised)) {
      const value = recognised[field]
      const hasUserEdited = form[field] !== valuesBeforeRecognition[field]
      if (!value || hasUserEdited) continue
      form[field] = value
      recognisedValues[field] = value
    }
    const messages = updateUnrecognisedFields().map((field) => documentFields[field])
    msg(messages.find(Boolean))
  }
  async function choose() {
    const [file] = await choosePictures(1)
    if (!file) return
    const uploadNumber = ++latestUploadNumber
    const isFirstPhoto = !url.value
    const isLatest = () => uploadNumber === latestUploadNumber
    if (!(await upload(file, isLatest))) return
    clearRecognisedValues(isFirstPhoto)
    await recognise(isLatest)
  }

  /** Shows a stored photo. `filledFields` are the form fields that were filled from it. */
  function restore(storedUrl: string | undefined, ...filledFields: Field[]) {
    url.value = storedUrl ?? ''
    for (const field of filledFields) recognisedValues[field] = form[field]
    if (storedUrl) updateUnrecognisedFields()
  }
  /**
   * Discards a recognition result still in flight, because the user has gone on to the next step. Callers check
   * `isUploading` first.
   */
  const discardRecognition = () => void latestUploadNumber++

  onScopeDispose(() => setPreview())

  return reactive({ url, previewUrl, isUploading, unrecognisedFields, choose, restore, discardRecognition })
}
export type DocumentPhoto = Pick<
  ReturnType<typeof useDocumentPhoto>,
  'url' | 'previewUrl' | 'isUploading' | 'unrecognisedFields' | 'choose'
>
