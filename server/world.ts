import { Accounts, SAMPLE_MOBILE } from './accounts'
import { addSamplePayments } from './data/payments'
import { Payments } from './state/payments'
import { Wallets } from './state/wallets'

/** Everything the stand-in server knows. It lives in memory; each server starts with the sample data. */
export interface World {
  accounts: Accounts
  /** Uploaded pictures by their path. */
  uploads: Map<string, File>
  payments: Payments
  wallets: Wallets
}

export function createWorld(): World {
  const world = { accounts: new Accounts(), uploads: new Map(), payments: new Payments(), wallets: new Wallets() }
  addSamplePayments(world.payments, world.wallets, world.accounts.byMobile(SAMPLE_MOBILE).id)
  return world
}
