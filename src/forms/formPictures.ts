import { computed, onScopeDispose, reactive, ref, watch } from 'vue'
import { upload } from '@/kit/http'
import { loadIng, msg } from '@/kit/notices'
import { phone } from '@/kit/phone/services'
import { upload_file } from '@/types/endpoints'
import { checkAndroidAppPermission, PermissionPurpose } from '@/utils/device'
import { photoToSend } from './photoToSend'

/** Lets the user choose pictures from album or camera; none when the permission is refused. */
export async function choosePictures(most: number): Promise<File[]> {
  return (await checkAndroidAppPermission(PermissionPurpose.pictures)) ? phone.choosePictures(most) : []
}

/** Gives the address under which the server keeps the picture, or nothing; the user has been told why by then. */
export async function uploadPicture(file: File): Promise<string | undefined> {
  const picture = await photoToSend(file)
  if (!picture) return void msg('图片无法读取，请换一张')
  const answer = await upload(upload_file, picture)
  if (answer.ok) return answer.data?.src
  if (answer.why === 'no-answer') msg('网络异常，请稍后重试')
  return undefined
}

interface AddedPicture {
  readonly key: number
  /** What the thumbnail shows: a file on the phone, so that it is there at once and costs no download, or a stored picture. */
  readonly shown: string
  /** Where the server keeps it; absent while it is being uploaded. */
  address?: string
}

let keys = 0

/**
 * The pictures of a form, in the order in which they were chosen: as long as there are fewer than `most`, more can be added.
 * `atOnce` is for forms that take so many with each choice, also when these go beyond. PictureAdder.vue draws them.
 */
export function usePictures(most: number, atOnce?: number) {
  const list = ref<AddedPicture[]>([])
  const room = computed(() => most - list.value.length)
  const isUploading = computed(() => list.value.some((it) => !it.address))
  let failures = 0

  function remove(picture: AddedPicture) {
    list.value = list.value.filter((it) => it.key !== picture.key)
    URL.revokeObjectURL(picture.shown)
  }

  async function send(file: File) {
    const picture = reactive<AddedPicture>({ key: ++keys, shown: URL.createObjectURL(file) })
    list.value.push(picture)
    picture.address = await uploadPicture(file)
    if (picture.address || !list.value.includes(picture)) return
    failures++
    remove(picture)
  }

  /** Starts with the pictures that an entry has. */
  function restore(addresses: string[]) {
    list.value = addresses.map((address) => ({ key: ++keys, shown: address, address }))
  }

  async function add() {
    const files = await choosePictures(atOnce ?? room.value)
    // A quick second tap may have filled the room meanwhile.
    if (room.value > 0) files.slice(0, atOnce ?? room.value).forEach(send)
  }

  /**
   * Waits for the uploads under way and gives all addresses; nothing when one of them failed, as the user wanted to send
   * more pictures than are left.
   */
  async function ready(): Promise<string[] | undefined> {
    const before = failures
    if (isUploading.value) await new Promise((resolve) => watch(isUploading, resolve, { once: true }))
    return failures === before ? list.value.flatMap((it) => it.address ?? []) : undefined
  }

  watch(isUploading, (is, _, onCleanup) => is && onCleanup(loadIng('上传中')))
  // Who leaves drops what was written, also when it was only waiting for its pictures.
  onScopeDispose(() => {
    if (isUploading.value) {
      failures++
      msg('文件已暂停上传')
    }
    list.value.forEach((it) => URL.revokeObjectURL(it.shown))
  })

  return reactive({ list, room, restore, add, remove, ready })
}
export type Pictures = ReturnType<typeof usePictures>
