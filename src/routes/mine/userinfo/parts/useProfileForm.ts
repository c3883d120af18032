import { reactive, toRef } from 'vue'
import { usePicture } from '@/forms/formPictures'
import { callOrNotify } from '@/kit/http'
import { loadIng, msg } from '@/kit/toasts'
import { usePage } from '@/kit/pages'
import { updateUser } from '@/kit/signIn'
import { useSubmit } from '@/sending/submit'
import type { Id, UserProfile } from '@/types/account'
import { user_save } from '@/types/endpoints'
import { readTastes, writeTastes } from '@/users/tastes'

export const genders = [
  { id: 1, name: '男' },
  { id: 2, name: '女' },
  { id: 0, name: '未知' },
]

/**
 * Requests omit empty values, and the server leaves omitted fields unchanged. A cleared introduction is therefore sent
 * as an empty paragraph.
 */
const EMPTY_PARAGRAPH = '<p><br></p>'

/** Saving also sends profile fields that the form doesn't show. */
export function useProfileForm(profile: UserProfile) {
  const { leave } = usePage()
  const { id: gender } = genders.find(({ id }) => id === Number(profile.gender)) ?? { id: 0 }
  const form = reactive({
    avatar: profile.avatar ?? '',
    nickName: profile.nickName ?? '',
    mobile: profile.mobile ?? '',
    gender,
    birthday: profile.birthday ?? '',
    district: profile.district ?? '',
    areaAdd: profile.areaAdd ?? '',
    brief: profile.brief ?? '',
    shopBrief: profile.shopBrief ?? '',
    tastes: readTastes(profile.params),
  })
  const avatar = usePicture(toRef(form, 'avatar'), { loadingMessage: '头像上传中', successMessage: '图片上传成功' })

  /** Stores the id of the most specific region: the district, or the city if it has no districts. */
  function chooseRegion({ data, ids }: { data: string[]; ids: Id[] }) {
    form.areaAdd = data.join('')
    form.district = ids.at(-1) ?? ''
  }

  const save = useSubmit(async (context) => {
    const nickName = form.nickName.trim()
    if (!nickName) return void msg('请输入昵称')
    if (!(await avatar.waitForUploads(context))) return
    const { tastes, ...fields } = form
    const { cardNo, address, interactImg, shopImg } = profile
    const hideLoading = loadIng('保存中')
    const { ok } = await callOrNotify(
      'POST',
      user_save,
      {
        ...fields,
        nickName,
        cardNo,
        address,
        interactImg,
        shopImg,
        brief: fields.brief || (profile.brief && EMPTY_PARAGRAPH),
        shopBrief: fields.shopBrief || (profile.shopBrief && EMPTY_PARAGRAPH),
        params: writeTastes(tastes),
      },
      { showLoading: false },
    )
    hideLoading()
    if (!ok) return
    updateUser({ nickName, avatar: form.avatar })
    leave()
  })

  return { form, uploadAvatar: avatar.choose, chooseRegion, save }
}
