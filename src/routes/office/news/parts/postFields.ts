import { reactive } from 'vue'
import type { ArtistForm, RecordForm } from '@/types/catalogueForms'
import type { MomentDraft } from '@/types/moments'
import type { PostForm } from '@/types/postForm'

/** Form fields set by picker pages. `recordObj` is the selected record or version; `recordVersionObj` isn't sent. */
export type PostFields = PostForm & ArtistForm & Pick<RecordForm, 'recordObj' | 'recordVersionObj'>

/** All fields exist from the start, because `useFormBelow` recognizes the form by them. */
export const createPostForm = (treeObj: PostForm['treeObj']) =>
  reactive<PostFields>({
    treeObj,
    starObjList: [],
    recordObj: undefined,
    recordVersionObj: undefined,
    htObj: undefined,
    productList: [],
    pollObj: undefined,
  })

export function toMomentFields({ treeObj, starObjList, recordObj, productList, pollObj }: PostFields) {
  return {
    treeId: treeObj?.id,
    pollId: pollObj?.id,
    productsList: productList.length > 0 ? productList.map(({ id: productId }) => ({ productId })) : undefined,
    singerStarIds: starObjList.length > 0 ? starObjList.map(({ id }) => id) : undefined,
    recordLibrary: recordObj && { id: recordObj.id },
  } satisfies Partial<MomentDraft>
}
