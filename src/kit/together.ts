import { settle, type Outcome } from './http'

type Questions<Parts> = { [Name in keyof Parts]: () => Promise<Outcome<Parts[Name]>> }

/** When the server refuses something that a page only needs besides, its subject may still be there: it can be asked again. */
export const besides = <Answer>(answer: Outcome<Answer>): Outcome<Answer> =>
  answer.ok || answer.why !== 'refused' ? answer : { ok: false, why: 'no-answer' }

/**
 * Several questions as one, all asked at the same time: the answer is there when each part of it is. Asked again, it only
 * asks for the parts that are missing. Only the named subjects can be gone.
 */
export function together<Parts extends object>(
  questions: Questions<Parts>,
  ...subjects: (keyof Parts)[]
): () => Promise<Outcome<Parts>> {
  const known: Partial<Parts> = {}
  const names = Object.keys(questions) as (keyof Parts)[]

  async function askFor<Name extends keyof Parts>(name: Name): Promise<Outcome<Parts>> {
    const answer = await settle(questions[name])
    if (!answer.ok) return subjects.includes(name) ? answer : besides(answer)
    known[name] = answer.data
    return { ok: true, data: undefined }
  }
  const isMissing = (name: keyof Parts) => known[name] === undefined

  return async () => {
    const answers = await Promise.all(names.filter(isMissing).map(askFor))
    const failure = answers.find((it) => !it.ok)
    return failure ?? { ok: true, data: names.some(isMissing) ? undefined : (known as Parts) }
  }
}
