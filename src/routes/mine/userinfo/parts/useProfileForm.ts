import { reactive, toRef } from 'vue'
import { usePicture } from '@/forms/formPictures'
import { callAloud } from '@/kit/http'
import { loadIng, msg } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import { changeUser } from '@/kit/signIn'
import { useSubmit } from '@/sending/submit'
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
  const avatar = usePicture(toRef(form, 'avatar'), { title: '头像上传中', done: '图片上传成功' })

  /** A city without districts has two codes only: the last one counts. */
  function chooseRegion({ data, ids }: { data: string[]; ids: Id[] }) {
    form.areaAdd = data.join('')
    form.district = ids.at(-1) ?? ''
  }

  const confirm = useSubmit(async (sending) => {
    const nickName = form.nickName.trim()
    if (!nickName) return void msg('请输入昵称')
    if (!(await avatar.ready(sending))) return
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

  return { form, uploadAvatar: avatar.choose, chooseRegion, confirm }
}
