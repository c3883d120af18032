import { Accounts } from './accounts'

/** Everything the stand-in server knows. It lives in memory; each server starts with the sample data. */
export interface World {
  accounts: Accounts
  /** Uploaded pictures by their path. */
  uploads: Map<string, File>
}

export function createWorld(): World {
  return { accounts: new Accounts(), uploads: new Map() }
}
