import type { StarRef } from '../../../src/types/catalogue'
import type { Account } from '../../users/accounts'
import type { People } from '../../users/samples/people'
import type { Samples } from '../../world'
import type { Catalogue, StoredArtist } from '../catalogue'
import type { Entries, ReviewedEntry } from '../entries'
import { albumEntry, artistEntry } from './albums'
import type { SampleAlbum, SampleArtist } from './artists/sample'

/** Review state of a sample, with the reason if it was rejected. */
type ReviewResult = 'waiting' | 'accepted' | { refused: string }

const newAlbums: [SampleAlbum & { artist: number }, ReviewResult][] = [
  [
    {
      artist: 501,
      title: '防波堤上的收音机',
      english: 'Radio on the Breakwater',
      date: '2024-11-02',
      label: '南窗唱片/South Window Records',
      about: '林雾与当地广播站合作的现场录音，背景里能听见渔船的汽笛。',
      category: '现场录音',
      languages: '普通话、闽南话',
      genre: '民谣',
      styles: '独立民谣、民谣弹唱',
    },
    'waiting',
  ],
  [
    {
      artist: 513,
      title: '候船厅',
      date: '2021',
      label: '北岸录音/North Bank Recordings',
      about: '四重奏在停运的候船厅里录下的一个下午。',
      genre: '爵士',
      styles: '冷爵士',
    },
    'waiting',
  ],
  [
    {
      artist: 504,
      title: '雨伞借用登记簿',
      english: 'The Umbrella Ledger',
      date: '2018-06',
      label: '盐仓/Salt Store',
      about: '一张只在唱片节上卖过的小碟。',
      category: 'EP与单曲',
      languages: '普通话',
      genre: '爵士',
    },
    { refused: '封面图不清晰，请重新上传' },
  ],
  [
    {
      artist: 502,
      title: 'Twelve Rehearsals in a Boathouse That Had No Roof and Very Little Floor',
      chinese: '十二次排练，在一间没有屋顶、也几乎没有地板的船屋里',
      date: '2016-04-01',
      label: 'Slow Ferry Tapes',
      about: '排练时随手录下的带子。',
      languages: '英语',
      genre: '民谣',
    },
    { refused: '该唱片与唱片库中已有的条目重复，如为不同录音，请在唱片介绍中说明录音日期、地点与曲目的差别后重新提交' },
  ],
]

const artist = { country: '中国大陆', albums: [], languages: '普通话', genre: '民谣', styles: '独立民谣' }
const newArtists: [SampleArtist, ReviewResult][] = [
  [{ ...artist, name: '苔原信号', english: 'Tundra Signal', sex: '组合', brief: '来自漠河的三人组合。' }, 'waiting'],
  [{ ...artist, name: '陆小满', sex: '女', brief: '唱作人。' }, { refused: '请补充艺人介绍和一张清晰的照片' }],
]

/** Proposed changes to other users' entries, latest last. */
const proposals: Record<'albums' | 'versions' | 'artists', [id: number, ReviewResult][]> = {
  albums: [
    [40, 'accepted'],
    [43, { refused: '未能核实新的发行日期，请附上封底照片' }],
    [47, 'waiting'],
  ],
  versions: [
    [4001, 'accepted'],
    [4301, { refused: '盘中心编码与照片不符' }],
    [4701, 'waiting'],
  ],
  artists: [
    [505, 'accepted'],
    [514, { refused: '本名需要公开来源' }],
    [509, 'waiting'],
  ],
}

const reviewFields = <Entry extends ReviewedEntry>({ states }: Entries<Entry>, reached: ReviewResult) =>
  typeof reached === 'string' ? { state: states[reached] } : { state: states.refused, failedMsg: reached.refused }

function addProposals<Entry extends ReviewedEntry>(
  entries: Entries<Entry>,
  changes: [number, ReviewResult][],
  by: Account,
) {
  for (const [id, reached] of changes) {
    const changed = { ...entries.getExisting(id), updator: by.id, updatorName: by.nickName, isUpdateAnonymous: 0 }
    if (reached === 'accepted') entries.set(id, changed)
    entries.propose({ ...changed, ...reviewFields(entries, reached) })
  }
}

const toArtistRef = ({ id, starName, fieldMap }: StoredArtist): StarRef => ({
  id,
  starName,
  artist_chinese_name: fieldMap.artist_chinese_name,
  artist_english_name: fieldMap.artist_english_name,
})

/** Makes the sample user the author of every sixth album with its versions, and of every third artist. */
function assignEntries({ records, artists }: Catalogue, { id: userId, nickName: creatorName }: Account) {
  const author = { userId, creatorName, isAnonymous: 0 } as const
  for (const [id, record] of records) if ((record.pid || id) % 6 === 0) records.set(id, { ...record, ...author })
  for (const [id, entry] of artists) if (id % 3 === 0) artists.set(id, { ...entry, ...author })
}

/** Adds the sample user's entries and proposals, covering every state in the contribution lists. */
export function addSampleContributions({ catalogue, accounts }: Samples, { sampleUserId }: People) {
  const user = accounts.byId(sampleUserId)!
  assignEntries(catalogue, user)

  const artists = [...catalogue.artists.values()]
  for (const [{ artist: by, ...album }, reached] of newAlbums) {
    const sample = { ...album, id: catalogue.records.nextId(), artists: [toArtistRef(catalogue.getArtist(by))] }
    const { updator: _, updatorName: __, ...entry } = albumEntry(sample, artists, [user, user])
    catalogue.records.set(entry.id, { ...entry, ...reviewFields(catalogue.records, reached) })
  }
  for (const [sample, reached] of newArtists) {
    const entry = artistEntry(sample, catalogue.artists.nextId(), user)
    catalogue.artists.set(entry.id, { ...entry, ...reviewFields(catalogue.artists, reached) })
  }
  addVersions(catalogue, user)
  addProposals(catalogue.records, [...proposals.albums, ...proposals.versions], user)
  addProposals(catalogue.artists, proposals.artists, user)
}

function addVersions({ records }: Catalogue, { id: userId, nickName: creatorName }: Account) {
  const versions: [number, string, ReviewResult][] = [
    [1, '站台限定', 'waiting'],
    [16, '三十周年再版', 'waiting'],
    [25, '试听白标', { refused: '请补充封底与盘心照片' }],
  ]
  for (const [album, edition, reached] of versions) {
    const firstVersion = records.getExisting(album * 100 + 1)
    const title = `${firstVersion.recordName}（${edition}）`
    const id = records.nextId()
    records.set(id, { ...firstVersion, id, title, name: title, userId, creatorName, ...reviewFields(records, reached) })
  }
}
