import type { StoredRecord } from '../../catalogue/catalogue'
import type { PostType } from '../../../src/community/postKinds'
import { MomentType } from '../../../src/types/moments'
import { artistsOf } from '../../catalogue/catalogue'
import { Dice } from '../../dice'
import { PHOTO_KINDS } from '../../pictures/draw.mjs'
import { timeInDays } from '../../time'
import type { People } from '../../users/samples/people'
import type { SharedSamples } from '../../world'
import {
  COLLECTED_POST,
  FOLLOWED_SHOP,
  FOLLOWED_USER,
  LIKED_COMMENT,
  LIKED_POST,
  type StoredMoment,
  voteMark,
} from '../community'
import { CommunityUsers, findByName } from './cast'
import { dailyNotes } from './daily'
import { sampleMessages } from './messages'
import { posts } from './posts'
import { questions } from './questions'
import type { SamplePost } from './sample'
import { addPoll, addComments } from './talk'
import { topicTexts } from './topics'
import { categories } from '../categories'

const REMOVED_RECORD = 99_999

const toHtml = (text: string) =>
  text
    .split('\n')
    .map((line) => `<p>${line}</p>`)
    .join('')

function recordOf({ catalogue }: SharedSamples, { record, version }: SamplePost): StoredRecord | undefined {
  if (!record || record === 'removed') return undefined
  const album = findByName(catalogue.records.values(), ({ title }) => title, record)
  return version ? catalogue.getRecord(album.id * 100 + version) : album
}

function pictureUrls({ pictures = '' }: SamplePost, record: StoredRecord | undefined, seed: number): string {
  const addresses = pictures
    .split(' ')
    .filter(Boolean)
    .map((kind, index) => {
      if (kind === 'sleeve') return record?.pic
      if (kind === 'disc') return `/pictures/disc/${record?.id ?? seed}.svg`
      return `/pictures/${PHOTO_KINDS.includes(kind) ? 'photo' : 'goods'}/${kind}-${seed * 10 + index}.svg`
    })
  return addresses.filter(Boolean).join(',')
}

function artistIds({ catalogue }: SharedSamples, { artist }: SamplePost, record?: StoredRecord): number[] {
  if (artist) return [findByName(catalogue.artists.values(), ({ starName }) => starName, artist).id]
  return record ? artistsOf(record).map(({ id }) => Number(id)) : []
}

/** Products that are copies of the record, in any version. */
function copyIds({ catalogue, products }: SharedSamples, count = 0, record?: StoredRecord) {
  const album = record?.pid || record?.id
  const copies = products
    .all()
    .filter(({ recordLibraryId }) => album && catalogue.records.get(recordLibraryId ?? 0)?.pid === album)
  return copies.slice(0, count).map(({ id }) => id)
}

function addPost(cast: CommunityUsers, sample: SamplePost, type: PostType, id: number) {
  const { samples } = cast
  const { community, marks } = samples
  const dice = new Dice(`post ${id}`)
  const record = recordOf(samples, sample)
  const likes = Math.floor((sample.popularity ?? 20) * (3 + dice.next()))
  community.posts.put(id, {
    type,
    content: toHtml(sample.text),
    url: sample.video ? `/partner/vod/${sample.video}.mp4` : pictureUrls(sample, record, id),
    userId: cast.idByName(sample.author),
    createDate: timeInDays(-sample.daysAgo),
    views: likes * dice.integer(12, 40) + dice.integer(5, 90),
    treeId: findByName(categories, ({ name }) => name, sample.category).id,
    topicId: sample.topic ? findByName(community.topics.all(), ({ title }) => title, sample.topic).id : undefined,
    pollId: addPoll(cast, sample, dice),
    recordId: sample.record === 'removed' ? REMOVED_RECORD : record?.id,
    starIds: artistIds(samples, sample, record),
    productIds: copyIds(samples, sample.productCount, record),
    originalPostId: sample.originalPostId,
    question: sample.question,
  })
  marks.set(LIKED_POST, id, cast.randomReaderIds(dice, likes))
  addComments(cast, sample, id, dice)
}

function addMessages({ samples: { community, marks }, idByName, randomReaderIds }: CommunityUsers) {
  const dice = new Dice('messages')
  for (const { productId, author, daysAgo, text, photos = '' } of sampleMessages) {
    const url = photos
      .split(' ')
      .filter(Boolean)
      .map((kind, index) => `/pictures/photo/${kind}-${productId * 10 + index}.svg`)
      .join(',')
    const views = dice.integer(20, 400)
    const { id } = community.posts.add({
      type: MomentType.productNote,
      content: text,
      url,
      userId: idByName(author),
      createDate: timeInDays(-daysAgo),
      views,
      starIds: [],
      productIds: [],
      subjectId: productId,
    })
    marks.set(LIKED_POST, id, randomReaderIds(dice, Math.floor(views / 12)))
  }
}

const followedNames = ['黑胶老唐', '胶木先生', '针尖上的猫', '老式收音机', '南窗唱片']

function addFollowers({ samples, people, idByName }: CommunityUsers) {
  const dice = new Dice('followers')
  const followedIds = followedNames.map(idByName)
  for (const id of followedIds.slice(0, 3)) samples.marks.add(FOLLOWED_SHOP, id, people.sampleUserId)
  for (const id of [...people.writerIds, ...people.guestIds, people.sampleUserId]) {
    const readers = dice
      .pickMany(people.reviewerIds, Math.floor(dice.next() ** 2 * 90))
      .filter((reader) => reader !== id)
    samples.marks.set(FOLLOWED_USER, id, followedIds.includes(id) ? [...readers, people.sampleUserId] : readers)
  }
}

/** Adds the sample user's votes, likes and collections. */
function addSampleUserMarks({ samples: { community, marks }, people: { sampleUserId } }: CommunityUsers) {
  const poll = findByName(community.polls.all(), ({ title }) => title, '家里人怎么看你的唱片')
  marks.add(voteMark(0), poll.id, sampleUserId)
  const [oldest] = community.posts.all()
  marks.add(LIKED_POST, oldest!.id, sampleUserId)
  // Collect one post of each kind that cards display differently.
  const kinds = [
    ({ pollId }: StoredMoment) => pollId,
    ({ originalPostId }: StoredMoment) => originalPostId,
    ({ question }: StoredMoment) => question,
    ({ url }: StoredMoment) => url.endsWith('mp4'),
    ({ type }: StoredMoment) => type === MomentType.question,
    ({ recordId }: StoredMoment) => recordId,
    ({ topicId }: StoredMoment) => topicId,
  ]
  for (const isOfKind of kinds) {
    const post = community.posts.all().find((it) => isOfKind(it) && !marks.has(COLLECTED_POST, it.id, sampleUserId))
    if (post) marks.add(COLLECTED_POST, post.id, sampleUserId)
  }
  marks.add(LIKED_COMMENT, community.commentsOn(oldest!.id)[0]!.id, sampleUserId)
}

/**
 * Posts have ids in the order of the sample files, because links refer to them. They are inserted by date, because
 * lists expect the oldest post first.
 */
export function addSampleCommunity(filled: SharedSamples, people: People) {
  const cast = new CommunityUsers(filled, people)
  for (const topic of topicTexts) filled.community.topics.add(topic)
  const samples = [...posts, ...dailyNotes(cast)].map((sample) => ({ sample, type: MomentType.post }))
  const samplesWithIds = [...samples, ...questions.map((sample) => ({ sample, type: MomentType.question }))].map(
    (it, index) => ({
      ...it,
      id: index + 1,
    }),
  )
  for (const { sample, type, id } of samplesWithIds.sort((a, b) => b.sample.daysAgo - a.sample.daysAgo))
    addPost(cast, sample, type, id)
  addMessages(cast)
  addFollowers(cast)
  addSampleUserMarks(cast)
}
