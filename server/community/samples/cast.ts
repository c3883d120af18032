import type { Dice } from '../../dice'
import type { People } from '../../users/samples/people'
import type { SharedSamples } from '../../world'

const FIRST_READER_ID = 10_000
const READER_COUNT = 4000

/**
 * Returns the item with this name. Throws if there is none, so that a typo in the samples stops the server at startup.
 */
export function findByName<Item>(
  items: Iterable<Item>,
  nameOf: (item: Item) => string | undefined,
  name: string,
): Item {
  for (const item of items) if (nameOf(item) === name) return item
  throw new Error(`No sample data has the name "${name}"`)
}

/** The sample users of the community, for looking up authors and generating readers. */
export class CommunityUsers {
  private readonly writers: { id: number; nickName: string }[]

  constructor(
    readonly samples: SharedSamples,
    readonly people: People,
  ) {
    this.writers = [...people.writerIds, ...people.guestIds, people.sampleUserId].map((id) =>
      samples.accounts.byId(id)!,
    )
  }

  idByName = (nickName: string) => findByName(this.writers, (it) => it.nickName, nickName).id
  /** Returns ids of users who like or vote. The app never shows them, so they have no accounts. */
  randomReaderIds(dice: Dice, size: number): number[] {
    const firstId = FIRST_READER_ID + dice.integer(0, READER_COUNT - size)
    return Array.from({ length: size }, (_, index) => firstId + index)
  }
}
