import type { Answered } from '@/kit/answer'
import { call, type Failure, type Method, type Outcome } from '@/kit/http'
import { BAD_LINE, loadIng, msg } from '@/kit/notices'
import { front, type Page } from '@/kit/pages'
import type { Endpoint } from '@/types/endpoint'
import { UNKNOWN } from './fulfil'
import { alone } from './sendOnce'

/** A draft that went out without an answer. */
interface Lost {
  matter: string
  letter: string
  since: number
  /** Its own, as it knows what was there before. */
  find: () => Promise<unknown>
}
/** The first one first, until the server has answered in their matter. */
let lost: Lost[] = []
/** Whoever leaves a form and fills in the very same again within this time means the same matter. */
const MEANS_THE_SAME = 10 * 60_000

/** Drafts on their way, by their letter. */
const underWay = new Map<string, Promise<unknown>>()

/** What the server has of a matter. */
interface Found<Made> {
  made: Made
  isThis: boolean
  /** It comes from an earlier draft of this page; if not, from another phone or from somebody else. */
  isEarlier: boolean
}

/** `earlier`: what the server has is an earlier draft, and it takes no correction. The user has been told. */
export type FormOutcome<Answer> = Outcome<Answer> | { ok: false; why: 'earlier'; data: Answer }

type Earlier = Pick<Answered<unknown>, 'isKnown' | 'load' | 'missing'>

interface Manner<Answer, Made> {
  /** The page whose form it is, where another may be in front by now. */
  page?: Page
  /** Tells apart the things of which one page can send. */
  key?: string
  /** What was there before, where only that tells what has come since: nothing goes out as long as it isn't known. */
  earlier?: Earlier
  /** Asks the server for what this draft has made there: false when it has not arrived, nothing when nobody knows. */
  find: () => Promise<Made | false | undefined>
  /** Sends the draft as a change of what is there. */
  correct?: (made: Made) => Promise<Outcome<Answer>>
  /** Whether what is there says the same as this draft: others may have sent it, or this user from another phone. */
  isSame?: (made: Made) => boolean
  method?: Method
  title?: string
}

function unsure(text: string): Failure {
  msg(text)
  return { ok: false, why: 'no-answer', told: true }
}

/**
 * Sees to it that it is known what was there before. A question on its way may never be answered, so who sends waits for none.
 * Users who have to sign in are led there by now, and read of no bad line.
 */
export async function learn(earlier: Earlier): Promise<Failure | undefined> {
  if (earlier.isKnown || (await earlier.load())) return undefined
  const { missing } = earlier
  return missing === 'signed-out' || missing === 'refused' ? { ok: false, why: missing } : unsure(BAD_LINE)
}

/**
 * Sends a form of which the server can say whether it has arrived. It is asked when an answer gets lost, and before anything
 * goes out again: so the page leaves everything as it is, and whoever reads that the line is bad just taps again. What has
 * been written anew meanwhile is never told as sent: it corrects what is there, or the user reads that the earlier one counts.
 */
export function sendForm<Answer, Fields extends object, Made = Answer>(
  path: Endpoint<Answer, Fields>,
  fields: NoInfer<Fields>,
  { page, key, earlier, find, correct, isSame, method = 'POST', title }: Manner<Answer, Made>,
): Promise<FormOutcome<Answer | Made>> {
  /** All drafts of one page about one thing have the same matter. */
  const matter = [path, key, (page ?? front.value)?.key].join()
  const letter = [path, key, JSON.stringify(fields)].join()

  const isOurs = (it: Lost) => it.matter === matter
  /** A draft from another page counts as the same matter only if it says exactly the same. */
  const isRepeated = (it: Lost) => it.letter === letter && Date.now() - it.since < MEANS_THE_SAME
  const openDrafts = () => (lost.some(isOurs) ? lost.filter(isOurs) : lost.filter(isRepeated).slice(-1))

  /** What has arrived of the drafts without an answer; nothing when nobody knows. */
  async function arrived(): Promise<Found<Made> | false | undefined> {
    const drafts = openDrafts()
    const isEarlier = drafts.some((it) => it.letter !== letter)
    for (const sent of drafts) {
      const made = (await sent.find()) as Made | false | undefined
      if (made === false) continue
      // Of several drafts a mere yes doesn't say which one it is, and what was made may have been corrected since.
      const isSure = drafts.length === 1 || (made !== true && !correct)
      return made && { made, isThis: isSame ? isSame(made) : isSure && sent.letter === letter, isEarlier }
    }
    return false
  }
  function remember() {
    if (!lost.some((it) => isOurs(it) && it.letter === letter)) lost.push({ matter, letter, since: Date.now(), find })
  }
  function close<Result>(result: Result): Result {
    lost = lost.filter((it) => !isOurs(it) && !isRepeated(it))
    return result
  }
  /** What has arrived settles the matter, unless it can still be corrected. */
  function settled(found?: Found<Made> | false): FormOutcome<Made> | undefined {
    if (found && found.isThis) return close({ ok: true, data: found.made })
    if (!found || correct) return undefined
    msg(found.isEarlier ? '上一次提交的内容已送达，本次未提交' : '已在别处提交过，本次未提交')
    return close({ ok: false, why: 'earlier', data: found.made })
  }

  async function deliver(): Promise<FormOutcome<Answer | Made>> {
    const failure = earlier && (await learn(earlier))
    if (failure) return failure
    const before = await arrived()
    if (before === undefined) return unsure(UNKNOWN)
    const known = settled(before)
    if (known) return known

    const hide = loadIng(title)
    const answer = before ? await correct!(before.made) : await call(method, path, fields)
    hide()
    if (answer.ok) return close(answer)
    if (answer.why === 'no-answer') remember()
    const after = await arrived()
    const outcome = settled(after)
    if (outcome || answer.why !== 'no-answer') return outcome ?? answer
    return unsure(after === undefined ? UNKNOWN : BAD_LINE)
  }

  // Who has left the form and written the very same again waits for the first one.
  const sending = underWay.get(letter) ?? alone(letter, deliver).finally(() => underWay.delete(letter))
  underWay.set(letter, sending)
  return sending as Promise<FormOutcome<Answer | Made>>
}

/** What servers leave of a value: a trimmed text, amounts with or without their last noughts, nothing for nothing and nought. */
const kept = (value: unknown) =>
  String(value ?? '')
    .replaceAll('\r\n', '\n')
    .trim()
    .replace(/^(\d+)(?:\.0*|(\.\d*[1-9])0*)$/, '$1$2')
    .replace(/^0$/, '')

/** Whether a record holds everything that was sent. What a server adds doesn't matter. */
export function holds(record: unknown, sent: unknown): boolean {
  if (typeof sent !== 'object' || sent === null) return kept(record) === kept(sent)
  const fields = record as Record<string, unknown> | undefined
  return Object.entries(sent).every(([name, value]) => holds(fields?.[name], value))
}

/** A `find` for what one record says once it has arrived. */
export const recordSays =
  <Kept>(ask: () => Promise<Outcome<Kept>>, sent: Partial<Kept>) =>
  async (): Promise<Kept | false | undefined> => {
    const answer = await ask()
    return answer.ok ? holds(answer.data, sent) && answer.data : undefined
  }
