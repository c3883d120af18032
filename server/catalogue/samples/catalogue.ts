import type { StarRef } from '../../../src/types/catalogue'
import { Dice } from '../../dice'
import type { People } from '../../users/samples/people'
import type { Samples } from '../../world'
import type { Catalogue } from '../catalogue'
import { type AlbumSample, albumEntry, artistEntry, json } from './albums'
import { chineseArtists } from './artists/chinese'
import { albumsWithoutArtist, otherArtists } from './artists/elsewhere'
import { englishArtists } from './artists/english'
import type { SampleArtist } from './artists/sample'
import { versionEntries } from './versions'

/** Interleaves the lists, so that neighbouring entries of the catalogue differ. */
function interleave<Item>(lists: Item[][]): Item[] {
  const longest = Math.max(...lists.map(({ length }) => length))
  return Array.from({ length: longest }, (_, row) => lists.flatMap((list) => list.slice(row, row + 1))).flat()
}

const sampleArtists: SampleArtist[] = interleave([chineseArtists, englishArtists, otherArtists])
const FIRST_ARTIST_ID = 501
const artistId = (name: string) => FIRST_ARTIST_ID + sampleArtists.findIndex((it) => it.name === name)

function starRef(name: string): StarRef {
  const { chinese = '', english = '' } = sampleArtists.find((it) => it.name === name)!
  return { id: artistId(name), starName: name, artist_chinese_name: chinese, artist_english_name: english }
}
const splitNames = (text = '') => text.split('、').filter(Boolean)

/** All albums, with ids in catalogue order. */
export const albumSamples: AlbumSample[] = [
  ...interleave(
    sampleArtists.map((mainArtist) =>
      mainArtist.albums.map((album) => ({
        ...album,
        mainArtist,
        artists: [mainArtist.name, ...splitNames(album.otherArtists)].map(starRef),
      })),
    ),
  ),
  ...albumsWithoutArtist.map((album) => ({ ...album, artists: [] })),
].map((album, index) => ({ ...album, id: index + 1 }))

/** Albums recommended by users (1) and by the operator (2): the `first` titles, then random ones up to `count`. */
const recommendedAlbums = {
  1: {
    first:
      '潮汐邮局、青い踏切、盐与灯塔、Kitchen Radio、台风假、새벽 네 시의 편의점、夜班电车、港边的灯、霓虹以后、Paper Lanterns、橘子汽水、' +
      'R&B、真夜中のプールサイド、最后一班小巴、막차 풍경、終電のあとで、渡轮时刻、여름의 끝에서、계단 노래、白線の内側',
    count: 42,
  },
  2: {
    first:
      'After the Rain Stopped Counting、Les Parapluies en papier、三钱月光、長い坂、雨季练习曲 第二册、最后一班小巴、Ljós undir ísnum、' +
      '젖은 편지、La Dernière Cabine、霓虹以后、窓を開けたら負け、새벽 네 시의 편의점',
    count: 26,
  },
}
function recommendedAlbumIds(kind: 1 | 2): number[] {
  const { first, count } = recommendedAlbums[kind]
  const firstIds = splitNames(first).map((title) => albumSamples.find((it) => it.title === title)!.id)
  const otherIds = albumSamples.map(({ id }) => id).filter((id) => !firstIds.includes(id))
  return [...firstIds, ...new Dice(`picks ${kind}`).pickMany(otherIds, count - firstIds.length)]
}

export function addSampleCatalogue({ catalogue, accounts }: Samples, people: People) {
  const contributors = people.writerIds.map((id) => accounts.byId(id)!)
  sampleArtists.forEach((sample, index) => {
    const id = FIRST_ARTIST_ID + index
    const entry = artistEntry(sample, id, contributors[index % contributors.length]!)
    catalogue.artists.set(id, entry)
    if (sample.inReview) catalogue.artists.submit(entry)
  })
  for (const { name, related } of sampleArtists)
    linkArtists(catalogue, artistId(name), splitNames(related).map(artistId))

  const artists = [...catalogue.artists.values()]
  for (const album of albumSamples) {
    const entry = albumEntry(album, artists, contributors)
    for (const record of [entry, ...versionEntries(album, entry)]) catalogue.records.set(record.id, record)
    if (album.inReview) catalogue.records.submit(entry)
  }
  for (const kind of [1, 2] as const) catalogue.recommendedIds[kind] = recommendedAlbumIds(kind)
}

/** Stores related groups and aliases in the artist's entry, with the data for their tiles. */
function linkArtists(catalogue: Catalogue, id: number, others: number[]) {
  const tiles = others.map((other) => {
    const { pic, starName, fieldMap } = catalogue.getArtist(other)
    return {
      id: other,
      pic,
      starName,
      artistChineseName: fieldMap.artist_chinese_name,
      artistEnglishName: fieldMap.artist_english_name,
    }
  })
  const artist = catalogue.getArtist(id)
  catalogue.artists.set(id, { ...artist, fieldMap: { ...artist.fieldMap, associated_information: json(tiles) } })
}
