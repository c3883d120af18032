import type { Patient } from '../../src/types/pharmacy'
import { ApiError } from '../apiError'
import { type Row, Table } from '../table'

interface StoredPatient extends Omit<Patient, 'id' | 'age'> {
  userId: number
}
const NOT_FOUND = '该用药人不存在'

function ageOf(birthday = ''): number | undefined {
  const [year, month = 1, day = 1] = birthday.split('-').map(Number)
  if (!year) return undefined
  const now = new Date()
  const hadBirthday = now.getMonth() + 1 > month || (now.getMonth() + 1 === month && now.getDate() >= day)
  return now.getFullYear() - year - (hadBirthday ? 0 : 1)
}

/** Patients for whom users order medicine: the users themselves, family members or friends. */
export class Patients extends Table<StoredPatient> {
  constructor() {
    super(NOT_FOUND)
  }

  /** The default patient comes first. */
  of = (user: number): Patient[] =>
    this.all()
      .filter(({ userId }) => userId === user)
      .sort((a, b) => Number(b.isDefault ?? 0) - Number(a.isDefault ?? 0))
      .map(toPatientResponse)

  getOwn(user: number, id: number): Row<StoredPatient> {
    const patient = this.get(id)
    if (patient.userId !== user) throw new ApiError(NOT_FOUND)
    return patient
  }

  save(fields: StoredPatient, id?: number) {
    if (fields.isDefault)
      for (const other of this.all()) if (other.userId === fields.userId) this.put(other.id, { ...other, isDefault: 0 })
    return id ? this.put(id, fields) : this.add(fields)
  }
}

export const toPatientResponse = ({ userId: _userId, ...person }: Row<StoredPatient>): Patient => ({
  ...person,
  age: ageOf(person.birthday),
})
