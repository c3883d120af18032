import { computed, onScopeDispose, reactive, ref, watch, type Ref } from 'vue'
import { upload } from '@/kit/http'
import { loadIng, msg, toastGone } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { phone } from '@/kit/phone/services'
import type { Sending } from '@/sending/submit'
import { upload_file } from '@/types/endpoints'
import { checkAndroidAppPermission, PermissionPurpose } from '@/utils/device'
import { photoToSend } from './photoToSend'

/** Lets the user choose pictures from album or camera; none when the permission is refused. */
export async function choosePictures(most: number): Promise<File[]> {
  return (await checkAndroidAppPermission(PermissionPurpose.pictures)) ? phone.choosePictures(most) : []
}

/**
 * Gives the address under which the server keeps the picture, or nothing; the user has been told why by then. `longest` is
 * the side of a picture that is only looked at in small.
 */
export async function uploadPicture(file: File, longest?: number): Promise<string | undefined> {
  const picture = await photoToSend(file, longest)
  if (!picture) return void msg('图片无法读取，请换一张')
  const answer = await upload(upload_file, picture)
  if (answer.ok && answer.data?.src) return answer.data.src
  if (answer.ok || answer.why === 'no-answer') msg('网络异常，图片未上传，请重新添加')
  return undefined
}

/** The uploads of a form, which goes out only with what its user has chosen for it. */
export function useUploads(isUploading: () => boolean) {
  let failures = 0
  /** The message that one has failed is still on the screen: a tap may have been on its way before it came. */
  let isUnread = false
  function fail() {
    failures++
    isUnread = true
    void toastGone().then(() => (isUnread = false))
  }
  /** Waits for the uploads under way; false when one of them fails, or the user writes on. */
  async function ready({ until }: Sending): Promise<boolean> {
    const before = failures
    if (isUnread && !isUploading()) return false
    return (await until(() => !isUploading())) && failures === before
  }
  // Who leaves drops what was written, also when it was only waiting for its pictures.
  onScopeDispose(() => {
    if (!isUploading()) return
    fail()
    msg('文件已暂停上传')
  })
  return { fail, ready }
}

interface PictureManner {
  /** Said while it is under way, and when it has arrived. */
  title?: string
  done?: string
}

/** The one picture of a form at this address, a cover or a face. Until another one has arrived, the old one stays. */
export function usePicture(address: Ref<string | undefined>, { title, done }: PictureManner = {}) {
  const isUploading = ref(false)
  const { fail, ready } = useUploads(() => isUploading.value)

  const send = oneAtATime(async (file: File) => {
    isUploading.value = true
    const hide = title ? loadIng(title) : undefined
    const stored = await uploadPicture(file)
    hide?.()
    if (stored) {
      address.value = stored
      msg(done)
    } else fail()
    isUploading.value = false
  })
  /** Open to each tap: older phones don't tell when people leave the album without a picture. */
  async function choose() {
    const [file] = isUploading.value ? [] : await choosePictures(1)
    if (file) await send(file)
  }
  return reactive({ address, isUploading, choose, ready })
}
export type FormPicture = ReturnType<typeof usePicture>

interface AddedPicture {
  readonly key: number
  /** What the thumbnail shows: a file on the phone, so that it is there at once and costs no download, or a stored picture. */
  readonly shown: string
  /** Where the server keeps it; absent while it is being uploaded. */
  address?: string
}

interface PicturesManner {
  /** How many can be taken with each choice, also when these go beyond `most`. */
  atOnce?: number
  /** See `uploadPicture`. */
  longest?: number
  /** Said when all that were chosen have arrived. */
  done?: string
}

let keys = 0

/**
 * The pictures of a form, in the order in which they were chosen: as long as there are fewer than `most`, more can be added.
 * PictureAdder.vue draws them.
 */
export function usePictures(most: number, { atOnce, longest, done }: PicturesManner = {}) {
  const list = ref<AddedPicture[]>([])
  const room = computed(() => most - list.value.length)
  const isUploading = computed(() => list.value.some((it) => !it.address))
  const uploads = useUploads(() => isUploading.value)

  function remove(picture: AddedPicture) {
    list.value = list.value.filter((it) => it.key !== picture.key)
    URL.revokeObjectURL(picture.shown)
  }

  /** Whether it has arrived. */
  async function send(file: File): Promise<boolean> {
    const picture = reactive<AddedPicture>({ key: ++keys, shown: URL.createObjectURL(file) })
    list.value.push(picture)
    picture.address = await uploadPicture(file, longest)
    if (!picture.address && list.value.includes(picture)) {
      uploads.fail()
      remove(picture)
    }
    return list.value.includes(picture)
  }

  /** Starts with the pictures that an entry has. */
  function restore(addresses: string[]) {
    list.value = addresses.map((address) => ({ key: ++keys, shown: address, address }))
  }

  async function add() {
    const files = await choosePictures(atOnce ?? room.value)
    // A quick second tap may have filled the room meanwhile.
    const taken = room.value > 0 ? files.slice(0, atOnce ?? room.value) : []
    const arrived = await Promise.all(taken.map(send))
    if (taken.length && arrived.every(Boolean)) msg(done)
  }

  /** All addresses, once the uploads under way have ended; nothing when the form must not go out yet. */
  async function ready(sending: Sending): Promise<string[] | undefined> {
    return (await uploads.ready(sending)) ? list.value.flatMap((it) => it.address ?? []) : undefined
  }

  watch(isUploading, (is, _, onCleanup) => is && onCleanup(loadIng('上传中')))
  onScopeDispose(() => list.value.forEach(remove))

  return reactive({ list, room, restore, add, remove, ready })
}
export type Pictures = ReturnType<typeof usePictures>
