import { reactive } from 'vue'
import { choosePictures, uploadPicture } from '@/forms/formPictures'
import { callAloud } from '@/kit/http'
import { loadIng, msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { usePage } from '@/kit/pages'
import { changeUser } from '@/kit/signIn'
import type { Id, UserProfile } from '@/types/account'
import { user_save } from '@/types/endpoints'
import { readTastes, writeTastes } from '@/users/tastes'

export const genders = [
  { id: 1, name: '男' },
  { id: 2, name: '女' },
  { id: 0, name: '未知' },
]

/** Empty texts aren't sent, and what isn't sent stays: an introduction that was emptied goes out as an empty line. */
const EMPTY_LINE = '<p><br></p>'

/** What users say about themselves. All of it goes back; what has no row in the form, as it came. */
export function useProfileForm(known: UserProfile) {
  const { leave } = usePage()
  const { id: gender } = genders.find(({ id }) => id === Number(known.gender)) ?? { id: 0 }
  const form = reactive({
    avatar: known.avatar ?? '',
    nickName: known.nickName ?? '',
    mobile: known.mobile ?? '',
    gender,
    birthday: known.birthday ?? '',
    district: known.district ?? '',
    areaAdd: known.areaAdd ?? '',
    brief: known.brief ?? '',
    shopBrief: known.shopBrief ?? '',
    tastes: readTastes(known.params),
  })
  /** The new picture on its way; it gives whether it has arrived. */
  let upload: Promise<boolean> | undefined

  async function send(file: File) {
    const hide = loadIng('头像上传中')
    const src = await uploadPicture(file)
    hide()
    upload = undefined
    if (!src) return false
    form.avatar = src
    msg('图片上传成功')
    return true
  }
  const uploadAvatar = oneAtATime(async () => {
    const [file] = await choosePictures(1)
    if (file) await (upload = send(file))
  })

  /** A city without districts has two codes only: the last one counts. */
  function chooseRegion({ data, ids }: { data: string[]; ids: Id[] }) {
    form.areaAdd = data.join('')
    form.district = ids.at(-1) ?? ''
  }

  const confirm = oneAtATime(async () => {
    const nickName = form.nickName.trim()
    if (!nickName) return void msg('请输入昵称')
    if (upload && !(await upload)) return
    const { tastes, ...fields } = form
    const { cardNo, address, interactImg, shopImg } = known
    const hide = loadIng('保存中')
    const { ok } = await callAloud(
      'POST',
      user_save,
      {
        ...fields,
        nickName,
        cardNo,
        address,
        interactImg,
        shopImg,
        brief: fields.brief || (known.brief && EMPTY_LINE),
        shopBrief: fields.shopBrief || (known.shopBrief && EMPTY_LINE),
        params: writeTastes(tastes),
      },
      false,
    )
    hide()
    if (!ok) return
    changeUser({ nickName, avatar: form.avatar })
    leave()
  })

  return { form, uploadAvatar, chooseRegion, confirm }
}
