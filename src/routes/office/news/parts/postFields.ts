import { reactive } from 'vue'
import type { ArtistForm, RecordForm } from '@/types/catalogueForms'
import type { MomentDraft } from '@/types/moments'
import type { PostForm } from '@/types/postForm'

/** Everything that other pages choose for a post. */
export type PostFields = PostForm & ArtistForm & Pick<RecordForm, 'recordObj' | 'recordVersionObj'>

/** All fields are there from the start: by them the pages that choose know their form. */
export const emptyPost = (treeObj: PostForm['treeObj']) =>
  reactive<PostFields>({
    treeObj,
    starObjList: [],
    recordObj: undefined,
    recordVersionObj: undefined,
    htObj: undefined,
    productList: [],
    pollObj: undefined,
  })

/** The same as the server wants it. */
export function draftOf({ treeObj, starObjList, recordObj, productList, pollObj }: PostFields) {
  return {
    treeId: treeObj?.id,
    pollId: pollObj?.id,
    productsList: productList.length > 0 ? productList.map(({ id: productId }) => ({ productId })) : undefined,
    singerStarIds: starObjList.length > 0 ? starObjList.map(({ id }) => id) : undefined,
    recordLibrary: recordObj && { id: recordObj.id },
  } satisfies Partial<MomentDraft>
}
