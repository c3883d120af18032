import type { Dice } from '../../chance'
import type { People } from '../../users/samples/people'
import type { Filled } from '../../world'

const FIRST_READER = 10_000
const READERS = 4000

/** Something that the samples call by its name: a slip of the pen stops the server at its start. */
export function named<Item>(items: Iterable<Item>, nameOf: (item: Item) => string | undefined, name: string): Item {
  for (const item of items) if (nameOf(item) === name) return item
  throw new Error(`The samples of the community name "${name}", which is nowhere`)
}

/** The people of the community, and the world in which they write. */
export class Cast {
  private readonly writers: { id: number; nickName: string }[]

  constructor(
    readonly filled: Filled,
    readonly people: People,
  ) {
    this.writers = [...people.fans, ...people.guests, people.sampleUser].map((id) => filled.accounts.byId(id)!)
  }

  idOf = (nickName: string) => named(this.writers, (it) => it.nickName, nickName).id
  /** Some who only read, like and vote. Nobody sees their names, so they need no accounts. */
  readers(dice: Dice, size: number): number[] {
    const first = FIRST_READER + dice.whole(0, READERS - size)
    return Array.from({ length: size }, (_, index) => first + index)
  }
}
