/** Finds what others have written to a user: comments, replies, and notes under their articles and products. */
import { type Moment, MomentType, type NoteType } from '../../src/types/moments'
import { NewsKind } from '../../src/types/news'
import { CommentSection } from '../../src/types/userCentre'
import type { ApiRequest } from '../endpoints'
import type { Row } from '../table'
import { latestFirst } from '../time'
import type { World } from '../world'
import { CLEARED_COMMENT, type Comment, type Community, type StoredMoment, SEEN_COMMENT, SEEN_POST } from './community'
import { toMomentResponse, toProductResponses } from './momentResponses'

/** The user who is notified of a comment: the author of the post or, for replies, the user who is answered. */
function recipientId({ posts, comments }: Community, { postId, pid, toUserId }: Comment) {
  return pid ? (toUserId ?? comments.find(pid)?.userId) : posts.find(postId)?.userId
}

/** Section of the message centre that lists the comment; undefined if the article was deleted. */
function sectionOf({ community, news }: World, { postId }: Comment): number | undefined {
  const { type, subjectId } = community.posts.get(postId)
  if (type === MomentType.productNote) return CommentSection.goods
  if (type !== MomentType.articleNote) return CommentSection.community
  const articleType = news.find(subjectId)?.type
  // The categories of the dictionary `deep_exploration` share a section. All other article types have their own.
  const isExploration = articleType !== undefined && articleType > NewsKind.calendar && articleType < NewsKind.musicNews
  return isExploration ? CommentSection.exploration : articleType
}

/** Comments for a user with their sections, latest first. Excludes those that the user has cleared. */
export function receivedComments(world: World, userId: number) {
  const { community, marks } = world
  const received = community.comments
    .all()
    .filter(
      (it) =>
        it.userId !== userId && recipientId(community, it) === userId && !marks.has(CLEARED_COMMENT, it.id, userId),
    )
  return latestFirst(received).flatMap((comment) => {
    const section = sectionOf(world, comment)
    return section === undefined ? [] : { comment, section }
  })
}
export const unseenComments = (world: World, userId: number) =>
  receivedComments(world, userId).filter(({ comment }) => !world.marks.has(SEEN_COMMENT, comment.id, userId))

/** Notes by others under a user's articles or products, latest first. */
function receivedNotes({ community, news, products }: World, userId: number, type: NoteType): Row<StoredMoment>[] {
  const isUnderOwnContent = ({ subjectId }: StoredMoment) =>
    type === MomentType.articleNote
      ? news.find(subjectId)?.uid === userId
      : products.find(subjectId)?.supplierId === userId
  return latestFirst(
    community.posts.all().filter((it) => it.type === type && it.userId !== userId && isUnderOwnContent(it)),
  )
}
export const countUnseenNotes = (world: World, userId: number, type: NoteType) =>
  receivedNotes(world, userId, type).filter(({ id }) => !world.marks.has(SEEN_POST, id, userId)).length

/** Returns a page of received notes and marks them as read, because the app sends no separate request for that. */
export function listNotesAndMarkSeen(request: ApiRequest, type: NoteType): Moment[] {
  const { world } = request
  const { id: userId } = request.requireUser()
  return request.paginate(receivedNotes(world, userId, type)).map((note) => {
    const response = toMomentResponse(request, note)
    world.marks.add(SEEN_POST, note.id, userId)
    if (type === MomentType.articleNote) return { ...response, newTitle: world.news.find(note.subjectId)?.title }
    return { ...response, products: toProductResponses(request, [note.subjectId!]) }
  })
}
