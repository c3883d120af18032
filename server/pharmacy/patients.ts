import type { DrugUser } from '../../src/types/pharmacy'
import { ApiError } from '../apiError'
import { type Row, Table } from '../table'

interface StoredPatient extends Omit<DrugUser, 'id' | 'age'> {
  userId: number
}
const NOT_FOUND = '该用药人不存在'

/** Returns the age for a birthday such as "1990-03-07"; undefined if it is empty. */
function ageOf(birthday = ''): number | undefined {
  const [year, month = 1, day = 1] = birthday.split('-').map(Number)
  if (!year) return undefined
  const now = new Date()
  const hadBirthdayThisYear = now.getMonth() + 1 > month || (now.getMonth() + 1 === month && now.getDate() >= day)
  return now.getFullYear() - year - (hadBirthdayThisYear ? 0 : 1)
}

/** Patients for whom users order medicine: the users themselves, family members or friends. */
export class Patients extends Table<StoredPatient> {
  constructor() {
    super(NOT_FOUND)
  }

  /** Returns the patients that a user has added, the default one first. */
  of = (userId: number): DrugUser[] =>
    this.all()
      .filter((it) => it.userId === userId)
      .sort((a, b) => Number(b.isDefault ?? 0) - Number(a.isDefault ?? 0))
      .map(toPatientResponse)

  getOwn(userId: number, id: number): Row<StoredPatient> {
    const patient = this.get(id)
    if (patient.userId !== userId) throw new ApiError(NOT_FOUND)
    return patient
  }

  /** Adds a patient, or replaces the one with the given id. A user has only one default patient. */
  save(fields: StoredPatient, id?: number) {
    if (fields.isDefault)
      for (const other of this.all()) if (other.userId === fields.userId) this.put(other.id, { ...other, isDefault: 0 })
    return id ? this.put(id, fields) : this.add(fields)
  }
}

export const toPatientResponse = ({ userId: _userId, ...person }: Row<StoredPatient>): DrugUser => ({
  ...person,
  age: ageOf(person.birthday),
})
