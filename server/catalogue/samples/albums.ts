import type { Credit, ReleaseLabel, Song, StarRef } from '../../../src/types/catalogue'
import { ArtistReviewState, RecordReviewState } from '../../../src/types/contributions'
import type { StoredRecord, StoredArtist } from '../catalogue'
import { Dice } from '../../dice'
import { exampleDataSource } from '../templates'
import type { SampleAlbum, SampleArtist } from './artists/sample'
import { dictItem, dictItems } from '../dictionaries'
import { songsOf } from './songs'

/** A sample album with its id and artists. */
export interface AlbumSample extends SampleAlbum {
  id: number
  mainArtist?: SampleArtist
  artists: StarRef[]
}

export const json = (value: unknown) => JSON.stringify(value)
const firstItem = (type: Parameters<typeof dictItems>[0], name: string) => dictItems(type, name)[0]

/** Returns the dictionary item of the decade; everything before 1960 is one item. */
function era(date: string) {
  const decade = Math.max(1950, Math.floor(Number(date.slice(0, 4)) / 10) * 10)
  return firstItem('record_years', decade === 1950 ? '1950年代及更早' : `${decade}年代`)
}

/**
 * Splits "南窗唱片/South Window Records" into the Chinese and the English name. A single name in Latin letters is the
 * English one.
 */
export function labelOf(text: string): ReleaseLabel {
  const [name = '', english = ''] = text.split('/')
  return /[\u3040-\u9fff\uac00-\ud7af]/.test(name) ? { value0: name, value1: english } : { value0: '', value1: name }
}

function introduction(album: AlbumSample, songs: Song[], minutes: number): string {
  const { value0, value1 } = labelOf(album.label)
  const length = songs.length > 1 ? `全碟 ${songs.length} 首，时长约 ${minutes} 分钟` : `全长约 ${minutes} 分钟`
  return `<p>${album.about}</p><p>${length}，由 ${value0 || value1} 发行。</p>`
}

/** Returns the album's `songs`. Without any, most albums get a title track. */
function ownSongs({ songs, title, english, category }: AlbumSample, languages: string, dice: Dice): string[] {
  if (songs) return songs.split('、')
  const hasTitleSong =
    languages !== '纯音乐' && category !== '现场录音' && title.length < 24 && dice.withProbability(60)
  return hasTitleSong ? [english ? `${title}/${english}` : title] : []
}

/** Generates credits from the album's artists, sometimes with a guest from the catalogue. */
function creditsOf(album: AlbumSample, dice: Dice, artists: StoredArtist[]): Credit[] {
  if (album.missingData?.includes('credits') || album.artists.length === 0) return []
  const artistRefs = album.artists.map(({ id, starName }) => `${starName}/${id}`)
  const guest = dice.pick(artists)
  const instrumental = album.languages === '纯音乐'
  return [
    { value0: instrumental ? '演奏' : '演唱', value1: instrumental ? 'Performed By' : 'Vocal', value2: artistRefs },
    ...(instrumental ? [] : [{ value0: '作词', value1: 'Lyrics', value2: artistRefs.slice(0, 1) }]),
    { value0: '作曲', value1: 'Compose', value2: artistRefs.slice(0, 1) },
    {
      value0: '编曲',
      value1: 'Arrange',
      value2: dice.withProbability(50) ? artistRefs.slice(-1) : [`${guest.starName}/${guest.id}`],
    },
    { value0: '制作', value1: 'Produced By', value2: dice.withProbability(70) ? artistRefs.slice(0, 1) : [] },
  ]
}

/** Returns one to four pictures: the cover, then the disc and photos. */
function picturesOf({ id, sleeve, missingData }: AlbumSample, dice: Dice): string[] {
  if (missingData?.includes('picture')) return []
  const front = `/pictures/sleeve/${id}${sleeve ? `-${sleeve}` : ''}.svg`
  const others = [`/pictures/disc/${id}.svg`, `/pictures/photo/turntable-${id}.svg`, `/pictures/goods/record-${id}.svg`]
  return [front, ...dice.pickMany(others, id === 1 ? 2 : dice.integer(0, 3))]
}

export function albumEntry(
  album: AlbumSample,
  artists: StoredArtist[],
  contributors: { id: number; nickName: string }[],
): StoredRecord {
  const dice = new Dice(`album ${album.title}`)
  const languages = album.languages ?? album.mainArtist?.languages ?? '纯音乐'
  const genre = album.genre ?? album.mainArtist?.genre ?? '流行'
  const isShort = album.category === 'EP与单曲'
  const ownSongTitles = ownSongs(album, languages, dice)
  const count = album.tracks ?? Math.max(ownSongTitles.length, isShort ? dice.integer(3, 5) : dice.integer(8, 13))
  const minutes = album.minutes ?? Math.round(count * (3.2 + dice.next()))
  const songs = songsOf(dice, languages.split('、'), count, minutes, ownSongTitles)
  const pictures = picturesOf(album, dice)
  const [author, editor] = dice.pickMany(contributors, 2)
  return {
    id: album.id,
    pid: 0,
    title: album.title,
    pic: pictures[0] ?? '',
    url: pictures.join(','),
    star: json(album.artists),
    libraryDetails: introduction(album, songs, minutes),
    yearIssue: album.date.slice(0, 4),
    userId: author!.id,
    creatorName: author!.nickName,
    isAnonymous: dice.withProbability(15) ? 1 : 0,
    ...((album.inReview || dice.withProbability(55)) && {
      updator: editor!.id,
      updatorName: editor!.nickName,
      isUpdateAnonymous: dice.withProbability(30) ? 1 : 0,
    }),
    state: RecordReviewState.accepted,
    fieldMap: {
      chineseName: album.chinese ?? '',
      englishName: album.english ?? '',
      Issue_date: album.date,
      year: json(era(album.date)),
      region: json(firstItem('nationality', album.mainArtist?.country ?? '中国大陆')),
      record_category: json(firstItem('record_category', album.category ?? '专辑')),
      languages: json(languageItems(languages, album.mainArtist)),
      music_type: json(dictItems('music_type', genre)),
      music_style: json(dictItems('music_style', album.styles ?? album.mainArtist?.styles ?? '')),
      release_labels: json([labelOf(album.label)]),
      credits: json(creditsOf({ ...album, languages }, dice, artists)),
      song_List: json(songs),
      ...exampleDataSource,
    },
  }
}

/** Languages that the dictionary only covers as "其他语言" include their own name. */
function languageItems(names: string, by?: SampleArtist) {
  return dictItems('recording_languages', names).map((item) =>
    item.dictName === '其他语言' && by?.country === '冰岛' ? { ...item, dic: '冰岛语' } : item,
  )
}

export function artistEntry(
  artist: SampleArtist,
  id: number,
  contributor: { id: number; nickName: string },
): StoredArtist {
  const dice = new Dice(`artist ${artist.name}`)
  const portrait = `/pictures/portrait/${id}.svg`
  const photos = ['concert', 'corner', 'cafe'].map((kind) => `/pictures/photo/${kind}-${id}.svg`)
  const handle = (artist.english ?? artist.name).toLowerCase().replace(/[^a-z0-9]+/g, '')
  const medium = (name: string) => dictItem('social_media', name).id
  return {
    id,
    starName: artist.name,
    pic: portrait,
    imgUrl: [portrait, ...dice.pickMany(photos, dice.integer(0, 3))].join(','),
    brief: artist.brief,
    state: ArtistReviewState.accepted,
    userId: contributor.id,
    creatorName: contributor.nickName,
    ...(artist.inReview && { updator: contributor.id, updatorName: contributor.nickName }),
    fieldMap: {
      artist_chinese_name: artist.chinese ?? '',
      artist_english_name: artist.english ?? '',
      other_translated_names: artist.otherNames ?? '',
      artist_real_name: artist.realName ?? '',
      languages: json(dictItems('recording_languages', artist.languages)),
      music_type: json(dictItems('music_type', artist.genre)),
      music_style: json(dictItems('music_style', artist.styles)),
      nationality: json(firstItem('nationality', artist.country)),
      region: json(dictItems('nationality', artist.country)),
      sex: json(firstItem('sex', artist.sex)),
      official_website: json(handle ? [{ value0: '官方网站', value1: `https://${handle}.example` }] : []),
      social_media: json(
        handle
          ? [
              { value0: medium('微博'), value1: `@${artist.name}` },
              { value0: medium('哔哩哔哩'), value1: handle },
            ]
          : [],
      ),
      ...exampleDataSource,
    },
  }
}
