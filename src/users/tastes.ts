import type { MusicTaste, TasteItem } from '@/types/account'
import type { DictEntry } from '@/types/catalogue'
import { fromJson } from '@/utils/json'

/** One of the lists of music types or styles in a user's profile. */
interface TasteList {
  name: keyof MusicTaste
  label: string
  /** Title of the picker. */
  title: string
  maxItems: number
  /** Whether the list contains music styles instead of types. The picker groups styles by type. */
  hasStyles?: boolean
}
export const tasteLists: TasteList[] = [
  { name: 'musicType', label: '喜欢的音乐类型', title: '音乐类型', maxItems: 6 },
  { name: 'musicStyle', label: '喜欢的音乐风格', title: '音乐风格', maxItems: 10, hasStyles: true },
  { name: 'musicTypeWant', label: '想尝试接触的音乐类型', title: '想尝试接触的音乐类型', maxItems: 3 },
  {
    name: 'musicStyleWant',
    label: '想尝试接触的音乐风格',
    title: '想尝试接触的音乐风格',
    maxItems: 5,
    hasStyles: true,
  },
]

type Tastes = Record<keyof MusicTaste, DictEntry[]>

/** Some stored remarks contain the HTML entity `&amp;` instead of "&". */
const decodeRemark = (item: TasteItem): TasteItem => ({ ...item, remark: item.remark?.replaceAll('&amp;', '&') })

/** Parses the field `params` of a user's profile, which contains their music tastes as JSON. */
export function readTastes(params?: string): Tastes {
  const storedTastes = fromJson<MusicTaste>(params) ?? {}
  const readList = (name: keyof MusicTaste) => (storedTastes[name] ?? []).map(decodeRemark)
  return {
    musicType: readList('musicType'),
    musicStyle: readList('musicStyle'),
    musicTypeWant: readList('musicTypeWant'),
    musicStyleWant: readList('musicStyleWant'),
  }
}

export function writeTastes(tastes: Tastes): string {
  const toStoredItem = ({ dictName, dictValue, remark, id }: DictEntry): TasteItem => ({
    dictName,
    dictValue,
    remark,
    id,
  })
  const lists = tasteLists.flatMap(({ name }) => (tastes[name].length ? [[name, tastes[name].map(toStoredItem)]] : []))
  return JSON.stringify(Object.fromEntries(lists))
}
