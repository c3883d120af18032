import { computed, reactive, ref, watch } from 'vue'
import { deleteComment, loadComments, type ShownComment } from '@/community/comments'
import { loadMoment } from '@/community/moments'
import { useResource } from '@/kit/resource'
import { showConfirm } from '@/kit/dialogs'
import { onShow } from '@/kit/lifecycle'
import { msg } from '@/kit/toasts'
import { usePager } from '@/kit/pager'
import { signedInUserId } from '@/kit/signIn'
import type { Id } from '@/types/account'
import type { MomentComment } from '@/types/moments'

const PAGE_SIZE = 10

/** Loads a moment with its comments. Reloads both when the signed-in user changes. */
export function useDiscussion(id: Id, onLoaded: () => void) {
  const moment = useResource(() => loadMoment(id))
  let momentRequest: Promise<boolean> | undefined
  const comments = usePager(PAGE_SIZE, async (pageFields) => {
    // Wait for the moment as well: the page is short without it, and infinite scroll would keep loading comments.
    const [commentsResponse] = await Promise.all([loadComments(id, pageFields), momentRequest])
    return commentsResponse
  })
  const viewerId = ref(signedInUserId())

  async function load() {
    momentRequest = moment.load()
    void comments.refresh()
    if (await momentRequest) onLoaded()
  }

  /** Adds a new comment at the top. After a dropped response, the list may already contain it. */
  function addComment(comment: ShownComment) {
    const otherComments = comments.pageList.value.filter(({ id: otherId }) => otherId !== comment.id)
    comments.pageList.value = [comment, ...otherComments]
  }

  const isViewer = (userId?: Id) => viewerId.value !== undefined && String(userId) === String(viewerId.value)
  /** Users may delete their own texts and replies to them, and any text under their own moment. */
  const canDelete = ({ userId, toUserId }: MomentComment) => [moment.data?.userId, userId, toUserId].some(isViewer)

  async function removeComment(commentOrReply: MomentComment) {
    if (!(await showConfirm({ content: '删除后不可恢复，确认删除吗？' })) || !(await deleteComment(commentOrReply)))
      return
    msg('删除成功')
    void comments.refresh()
  }

  onShow(() => (viewerId.value = signedInUserId()))
  // The like, collect and vote states depend on the user.
  watch(viewerId, load)
  void load()

  return reactive({
    moment,
    comments: computed(() => comments.pageList.value),
    state: comments.state,
    load,
    loadMoreComments: comments.loadMore,
    addComment,
    canDelete,
    removeComment,
  })
}
