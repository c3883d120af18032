import type { HotEntry } from '../../src/types/catalogue'
import { recordLibrary_hotList, star_hotList, topic_info, topic_list, topic_save } from '../../src/types/endpoints'
import type { Topic } from '../../src/types/moments'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import type { Row } from '../table'
import { participants, type Post, type TopicText } from './community'
import { isInTime } from './momentFilters'

const contains = (asked: Asked, ...names: (string | undefined)[]) => {
  const search = asked.text('search').trim().toLowerCase()
  return names.some((name) => name?.toLowerCase().includes(search))
}

/** Groups posts by the ids of their topic, record or artists. */
function postsBy(asked: Asked, subjects: (post: Row<Post>) => (number | undefined)[]): Map<number, Row<Post>[]> {
  const found = new Map<number, Row<Post>[]>()
  for (const post of asked.world.community.posts.all().filter(isInTime(asked)))
    for (const id of subjects(post)) if (id) found.set(id, [...(found.get(id) ?? []), post])
  return found
}

function topicRow({ world: { community, marks } }: Asked, topic: Row<TopicText>, posts: Row<Post>[] = []): Topic {
  return { ...topic, participantsNO: participants(posts, community, marks) }
}

/** Participants in all posts of the topic, including those that `dateType` excludes. */
function allOf({ world: { community, marks } }: Asked, topic: number) {
  const posts = community.posts.all().filter(({ topicId }) => topicId === topic)
  return { participantsAllNo: participants(posts, community, marks) }
}
const latestOf = (posts: Row<Post>[] = []) =>
  posts
    .slice(-3)
    .reverse()
    .map(({ content }) => ({ content }))

/** Creates a topic. In the composer (`isExamine=1`), an existing title selects that topic. */
function save(asked: Asked) {
  asked.signedIn()
  const { topics } = asked.world.community
  const [title, subtitle, posterUrl] = ['title', 'subtitle', 'posterUrl'].map((name) => asked.text(name).trim())
  if (!title) throw new Refusal('请输入话题标题')
  const known = topics.all().find((it) => it.title === title)
  if (known && asked.number('isExamine') !== 1) throw new Refusal('该话题已经存在')
  return topicRow(asked, known ?? topics.add({ title, subtitle, posterUrl }))
}

/**
 * Artists or records with the most participants. `named` returns undefined for those that were removed from the
 * catalogue.
 */
function hottest(
  asked: Asked,
  posts: Map<number, Row<Post>[]>,
  named: (id: number) => Required<Pick<HotEntry, 'title' | 'extend'>> | undefined,
) {
  const { community, marks } = asked.world
  const entries = [...posts].flatMap(([id, about]) => {
    const names = named(id)
    if (!names || !contains(asked, names.title, ...Object.values(names.extend))) return []
    return { id, ...names, person: participants(about, community, marks), data: latestOf(about) }
  })
  return { list: asked.page(entries.sort((a, b) => b.person - a.person)) }
}

export function topicRoutes({ get, post }: Endpoints) {
  post(topic_save, save)
  get(topic_info, (asked) => {
    const topic = asked.world.community.topics.get(asked.number('id'))
    const posts = postsBy(asked, ({ topicId }) => [topicId]).get(topic.id)
    return { ...topicRow(asked, topic, posts), ...allOf(asked, topic.id) }
  })
  get(topic_list, (asked) => {
    const posts = postsBy(asked, ({ topicId }) => [topicId])
    const topics = asked.world.community.topics.all().filter(({ title }) => contains(asked, title))
    const rows = topics.map((topic) => topicRow(asked, topic, posts.get(topic.id)))
    return asked.page(rows.sort((a, b) => b.participantsNO - a.participantsNO)).map((row) => ({
      ...row,
      ...allOf(asked, row.id),
      momentsList: latestOf(posts.get(row.id)),
    }))
  })
  get(star_hotList, (asked) =>
    hottest(
      asked,
      postsBy(asked, ({ starIds }) => starIds),
      (id) => {
        const artist = asked.world.catalogue.artists.get(id)
        const { artist_english_name = '', artist_chinese_name = '' } = artist?.fieldMap ?? {}
        return artist && { title: artist.starName, extend: { artist_english_name, artist_chinese_name } }
      },
    ),
  )
  get(recordLibrary_hotList, (asked) =>
    hottest(
      asked,
      postsBy(asked, ({ recordId }) => [recordId]),
      (id) => {
        const record = asked.world.catalogue.records.get(id)
        const { englishName = '', chineseName = '' } = record?.fieldMap ?? {}
        return record && { title: record.title, extend: { englishName, chineseName } }
      },
    ),
  )
}
