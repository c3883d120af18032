import type { VersionPrice, VersionSale } from '../../src/types/catalogue'

/** Sales of copies of each catalogue version. Completed orders add theirs. */
export class VersionSales {
  private readonly byVersion: Map<number, readonly VersionSale[]>

  constructor(original?: VersionSales) {
    this.byVersion = new Map(original?.byVersion)
  }

  /** Oldest first. */
  of = (version: number): readonly VersionSale[] => this.byVersion.get(version) ?? []

  add(version: number, ...sales: VersionSale[]) {
    const allSales = [...this.of(version), ...sales]
    this.byVersion.set(
      version,
      allSales.sort((a, b) => a.createDate.localeCompare(b.createDate)),
    )
  }

  priceRange(version: number): VersionPrice {
    const prices = this.of(version)
      .map(({ price }) => price)
      .sort((a, b) => a - b)
    return { minMoney: prices[0], middleMoney: prices[Math.floor(prices.length / 2)], maxMoney: prices.at(-1) }
  }
}
