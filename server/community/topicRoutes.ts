import type { HotEntry } from '../../src/types/catalogue'
import { recordLibrary_hotList, star_hotList, topic_info, topic_list, topic_save } from '../../src/types/endpoints'
import type { Topic } from '../../src/types/moments'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import type { Row } from '../table'
import { countParticipants, type StoredMoment, type StoredTopic } from './community'
import { isInRequestedPeriod } from './momentFilters'

const matchesSearch = (request: ApiRequest, ...names: (string | undefined)[]) => {
  const search = request.text('search').trim().toLowerCase()
  return names.some((name) => name?.toLowerCase().includes(search))
}

/** Groups the posts in the requested period by the ids that `groupIdsOf` returns, such as those of their artists. */
function groupPosts(
  request: ApiRequest,
  groupIdsOf: (post: Row<StoredMoment>) => (number | undefined)[],
): Map<number, Row<StoredMoment>[]> {
  const groups = new Map<number, Row<StoredMoment>[]>()
  for (const post of request.world.community.posts.all().filter(isInRequestedPeriod(request)))
    for (const id of groupIdsOf(post)) if (id) groups.set(id, [...(groups.get(id) ?? []), post])
  return groups
}

function toTopicResponse(
  { world: { community, marks } }: ApiRequest,
  topic: Row<StoredTopic>,
  posts: Row<StoredMoment>[] = [],
): Topic {
  return { ...topic, participantsNO: countParticipants(posts, community, marks) }
}

/** Counts the participants in all posts of the topic, not only in those of the requested period. */
function countAllParticipants({ world: { community, marks } }: ApiRequest, topic: Row<StoredTopic>) {
  const posts = community.posts.all().filter(({ topicId }) => topicId === topic.id)
  return countParticipants(posts, community, marks)
}

const latestPosts = (posts: Row<StoredMoment>[] = []) =>
  posts
    .slice(-3)
    .reverse()
    .map(({ content }) => ({ content }))

/** Creates a topic. For the post editor (`isExamine=1`), returns the existing topic if there is one with this title. */
function saveTopic(request: ApiRequest) {
  request.requireUser()
  const { topics } = request.world.community
  const [title, subtitle, posterUrl] = ['title', 'subtitle', 'posterUrl'].map((name) => request.text(name).trim())
  if (!title) throw new ApiError('请输入话题标题')
  const existing = topics.all().find((it) => it.title === title)
  if (existing && request.number('isExamine') !== 1) throw new ApiError('该话题已经存在')
  return toTopicResponse(request, existing ?? topics.add({ title, subtitle, posterUrl }))
}

/**
 * Response with the artists or records whose posts have the most participants. `describe` returns their names, or
 * undefined if they were removed from the catalogue.
 */
function hotEntries(
  request: ApiRequest,
  postsByEntry: Map<number, Row<StoredMoment>[]>,
  describe: (id: number) => Required<Pick<HotEntry, 'title' | 'extend'>> | undefined,
) {
  const { community, marks } = request.world
  const entries = [...postsByEntry].flatMap(([id, entryPosts]) => {
    const names = describe(id)
    if (!names || !matchesSearch(request, names.title, ...Object.values(names.extend))) return []
    return { id, ...names, person: countParticipants(entryPosts, community, marks), data: latestPosts(entryPosts) }
  })
  return { list: request.paginate(entries.sort((a, b) => b.person - a.person)) }
}

export function topicRoutes({ get, post }: Endpoints) {
  post(topic_save, saveTopic)
  get(topic_info, (request) => {
    const topic = request.world.community.topics.get(request.number('id'))
    const posts = groupPosts(request, ({ topicId }) => [topicId]).get(topic.id)
    return { ...toTopicResponse(request, topic, posts), participantsAllNo: countAllParticipants(request, topic) }
  })
  get(topic_list, (request) => {
    const postsByTopic = groupPosts(request, ({ topicId }) => [topicId])
    const topics = request.world.community.topics.all().filter(({ title }) => matchesSearch(request, title))
    const topicResponses = topics.map((topic) => toTopicResponse(request, topic, postsByTopic.get(topic.id)))
    return request.paginate(topicResponses.sort((a, b) => b.participantsNO - a.participantsNO)).map((topic) => ({
      ...topic,
      participantsAllNo: countAllParticipants(request, topic),
      momentsList: latestPosts(postsByTopic.get(topic.id)),
    }))
  })
  get(star_hotList, (request) =>
    hotEntries(
      request,
      groupPosts(request, ({ starIds }) => starIds),
      (id) => {
        const artist = request.world.catalogue.artists.get(id)
        const { artist_english_name = '', artist_chinese_name = '' } = artist?.fieldMap ?? {}
        return artist && { title: artist.starName, extend: { artist_english_name, artist_chinese_name } }
      },
    ),
  )
  get(recordLibrary_hotList, (request) =>
    hotEntries(
      request,
      groupPosts(request, ({ recordId }) => [recordId]),
      (id) => {
        const record = request.world.catalogue.records.get(id)
        const { englishName = '', chineseName = '' } = record?.fieldMap ?? {}
        return record && { title: record.title, extend: { englishName, chineseName } }
      },
    ),
  )
}
