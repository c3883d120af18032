import { RatingBindType } from '../../src/types/catalogue'
import {
  behavior_get_new,
  fabulous_update,
  library_have_list,
  user_detail,
  user_record_showOrHide_get,
  user_record_showOrHide_post,
} from '../../src/types/endpoints'
import { ShelfKind, type PrivacySettings } from '../../src/types/userHome'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { filterShelf } from '../catalogue/catalogueFilters'
import { toEntryResponse } from '../catalogue/catalogueRoutes'
import { COLLECTED_POST, FOLLOWED_USER, LIKED_POST } from '../community/community'
import { total } from '../shop/products'
import type { World } from '../world'

/** Whether the profile's owner hides this section from the current user. */
export const isSectionHidden = (
  { world, user }: Pick<ApiRequest, 'world' | 'user'>,
  ownerId: number,
  section: keyof PrivacySettings,
) => ownerId !== user?.id && world.hiddenSections.get(ownerId)?.[section] === 1

/** Id of a version on a user's shelf in the API: the version's id followed by the digit of the `ShelfKind`. */
const shelfEntryId = (versionId: number, type: number) => versionId * 10 + type
const parseShelfEntryId = (id: number) => ({ versionId: Math.floor(id / 10), type: id % 10 })
/** Kind of mark for versions that a user hides from others on the "have" or "want" shelf (`type`). */
const hiddenMark = (type: number) => `hidden ${type}`

/** Versions that a user has or wants, most recently marked first. `type` is a `ShelfKind`. */
export const shelfOf = ({ marks, catalogue }: World, ownerId: number, type: number) =>
  marks.markedBy(String(type), ownerId).flatMap((id) => catalogue.records.get(id) ?? [])

/** Endpoints for user profiles, their shelves, and what users hide from others. */
export function profileRoutes({ get, post }: Endpoints) {
  get(user_detail, (request) => {
    const { world } = request
    const account = world.accounts.byId(request.number('userId'))
    if (!account) throw new ApiError('该用户不存在')
    const { id, nickName, avatar, authenticationMsg } = account
    const { brief, shopBrief, interactImg, shopImg, params } = world.profiles.get(id) ?? {}
    const { marks, community } = world
    const posts = community.posts.all().filter(({ userId }) => userId === id)
    const count = {
      fansNo: marks.count(FOLLOWED_USER, id),
      followNo: marks.markedBy(FOLLOWED_USER, id).length,
      praiseNo: total(posts.map((it) => marks.count(LIKED_POST, it.id))),
      collectionNo: marks.markedBy(COLLECTED_POST, id).length,
      avgScore: world.ratings.average(RatingBindType.buyer, id),
    }
    return { id, nickName, avatar, authenticationMsg, brief, shopBrief, interactImg, shopImg, params, count }
  })
  get(behavior_get_new, (request) => {
    const markKind = `${request.number('behavior')}/${request.number('type')}`
    return request.world.marks.has(markKind, request.number('bindId'), request.user?.id)
  })

  // 1 means that the section is hidden.
  get(user_record_showOrHide_get, (request) => ({
    showOrHide: 0,
    showOrHideHave: 0,
    showOrHideWant: 0,
    ...request.world.hiddenSections.get(request.number('userId')),
  }))
  post(user_record_showOrHide_post, (request) => {
    const { hiddenSections } = request.world
    const { id } = request.requireUser()
    const sections = ['showOrHide', 'showOrHideHave', 'showOrHideWant'] as const
    const changedSections = sections
      .filter((section) => request.text(section))
      .map((section) => [section, request.flag(section)])
    hiddenSections.set(id, { ...hiddenSections.get(id), ...Object.fromEntries(changedSections) })
    return null
  })
  get(library_have_list, (request) => {
    const type = request.number('type')
    const ownerId = request.number('userId') || request.requireUser().id
    if (isSectionHidden(request, ownerId, type === ShelfKind.have ? 'showOrHideHave' : 'showOrHideWant')) return []
    const isVisible = ({ id }: { id: number }) =>
      ownerId === request.user?.id || !request.world.marks.has(hiddenMark(type), id, ownerId)
    const shelf = shelfOf(request.world, ownerId, type).filter(isVisible)
    return request.paginate(filterShelf(request, shelf)).map((version) => ({
      ...toEntryResponse(request, version),
      ...request.world.versionSales.priceRange(version.id),
      score: request.world.ratings.average(RatingBindType.version, version.id),
      fabulousId: shelfEntryId(version.id, type),
      fIsOthersSo: request.world.marks.has(hiddenMark(type), version.id, ownerId) ? 0 : 1,
    }))
  })
  // Shows a version on the user's shelf to others, or hides it from them.
  post(fabulous_update, (request) => {
    const { marks } = request.world
    const { id: userId } = request.requireUser()
    const { versionId, type } = parseShelfEntryId(request.number('id'))
    if (!marks.has(String(type), versionId, userId)) throw new ApiError('该唱片不在你的列表中')
    marks.remove(hiddenMark(type), versionId, userId)
    if (!request.flag('isOthersSo')) marks.add(hiddenMark(type), versionId, userId)
    return null
  })
}
