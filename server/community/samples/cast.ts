import type { Dice } from '../../dice'
import type { People } from '../../users/samples/people'
import type { SharedSamples } from '../../world'

const FIRST_READER = 10_000
const READERS = 4000

/** Finds sample data by name. Throws if there is none, so that a typo stops the server at startup. */
export function named<Item>(items: Iterable<Item>, nameOf: (item: Item) => string | undefined, name: string): Item {
  for (const item of items) if (nameOf(item) === name) return item
  throw new Error(`The samples of the community name "${name}", which is nowhere`)
}

/** The sample users of the community, for looking up authors and generating readers. */
export class Cast {
  private readonly writers: { id: number; nickName: string }[]

  constructor(
    readonly filled: SharedSamples,
    readonly people: People,
  ) {
    this.writers = [...people.writerIds, ...people.guestIds, people.sampleUserId].map((id) => filled.accounts.byId(id)!)
  }

  idOf = (nickName: string) => named(this.writers, (it) => it.nickName, nickName).id
  /** Returns ids for likes and votes. Their names are never shown, so they have no accounts. */
  readers(dice: Dice, size: number): number[] {
    const first = FIRST_READER + dice.integer(0, READERS - size)
    return Array.from({ length: size }, (_, index) => first + index)
  }
}
