import type { RankNode } from '../../src/types/catalogue'
import type { StoredRecord } from './catalogue'
import { timeInDays, dateText } from '../time'

/** A ranking board. Records have to match one of the `genres` and one of the `eras`, if specified. */
interface Board {
  name: string
  abbreviation?: string
  /** Names of dictionary items, joined by "、". */
  genres?: string
  /** Names of dictionary items, joined by "、". */
  eras?: string
  isForVersions?: true
}
/** A language and its boards: one item at the top level of the ranking page. */
interface LanguageBoards {
  name: string
  /** Names of dictionary items, joined by "、". */
  languages: string
  /** Boards by the name of their tab, or a plain list without tabs. */
  boards: Board[] | Record<string, Board[]>
}

const rankingTree: LanguageBoards[] = [
  {
    name: '华语',
    languages: '普通话、闽南话、粤语、四川话、上海话',
    boards: {
      类型: [
        { name: '民谣 & 弹唱', genres: '民谣' },
        { name: '摇滚与嘻哈', genres: '摇滚、嘻哈' },
        { name: '流行金曲', genres: '流行' },
        { name: '爵士与灵魂', genres: '爵士、灵魂与放克' },
      ],
      年代: [
        { name: '2020年代最佳华语专辑', abbreviation: '2020s', eras: '2020年代' },
        { name: '2010年代最佳华语专辑', abbreviation: '2010s', eras: '2010年代' },
        { name: '上世纪的声音', eras: '1960年代、1970年代、1980年代、1990年代' },
      ],
      版本: [{ name: '最值得收藏的版本', isForVersions: true }],
    },
  },
  {
    name: '英语',
    languages: '英语',
    boards: {
      类型: [
        { name: 'R&B / Soul', genres: 'R&B、灵魂与放克' },
        { name: 'Folk & Country', genres: '民谣、乡村' },
        { name: 'Rock', genres: '摇滚、金属' },
      ],
      年代: [
        { name: '二十世纪英语专辑', abbreviation: '20th Century', eras: '1960年代、1970年代、1980年代、1990年代' },
        { name: '新世纪英语专辑', abbreviation: '21st Century', eras: '2000年代、2010年代、2020年代' },
      ],
    },
  },
  {
    name: '日语',
    languages: '日语',
    boards: {
      类型: [
        { name: 'City Pop', genres: '流行' },
        { name: '乐队', genres: '摇滚' },
      ],
      版本: [{ name: '黑胶再版', isForVersions: true }],
    },
  },
  {
    name: '韩语',
    languages: '韩语',
    boards: [
      { name: '深夜 R&B', genres: 'R&B' },
      { name: '独立民谣', genres: '民谣' },
    ],
  },
  {
    name: '器乐',
    languages: '纯音乐',
    boards: [
      { name: '爵士器乐', genres: '爵士' },
      { name: '古典与民乐', genres: '古典、民族与戏曲' },
      { name: '氛围与电子', genres: '电子' },
    ],
  },
]

interface StoredNode extends RankNode {
  /** Id of the parent node; 0 for languages. */
  pid: number
  /** Absent for languages and tabs. */
  board?: Board & { languages: string }
}

/** Flattens the tree depth-first. Ids are positions in the list, starting at 1. */
function flattenTree(): StoredNode[] {
  const nodes: StoredNode[] = []
  /** Returns the id of the new node: `push` returns the new length of the list. */
  const add = (node: Omit<StoredNode, 'id'>) => nodes.push({ id: nodes.length + 1, ...node })
  const addBoards = (boards: Board[], pid: number, languages: string) => {
    for (const board of boards) {
      const sampleDate = dateText(timeInDays(-(nodes.length % 9) - 1))
      add({
        pid,
        name: board.name,
        abbreviation: board.abbreviation,
        createDate: sampleDate,
        board: { ...board, languages },
      })
    }
  }
  for (const { name, languages, boards } of rankingTree) {
    const languageId = add({ pid: 0, name })
    if (Array.isArray(boards)) addBoards(boards, languageId, languages)
    else
      for (const [tab, tabBoards] of Object.entries(boards))
        addBoards(tabBoards, add({ pid: languageId, name: tab }), languages)
  }
  return nodes
}
const nodes = flattenTree()

export const rankBoards = nodes.filter(({ board }) => board)
export const childNodes = (pid: number): RankNode[] =>
  nodes
    .filter((it) => it.pid === pid)
    .map(({ id, name, abbreviation, createDate }) => ({ id, name, abbreviation, createDate }))

export function boardFilter(boardId: number): (record: StoredRecord) => boolean {
  const board = nodes.find(({ id }) => id === boardId)?.board
  if (!board) return () => false
  const includesAny = (field = '', wantedNames?: string) =>
    !wantedNames || wantedNames.split('、').some((name) => field.includes(`"${name}"`))
  return ({ pid, fieldMap }) =>
    (pid !== 0) === Boolean(board.isForVersions) &&
    includesAny(fieldMap.languages, board.languages) &&
    includesAny(fieldMap.music_type, board.genres) &&
    includesAny(fieldMap.year, board.eras)
}
