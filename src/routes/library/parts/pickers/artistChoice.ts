import { shallowRef, type Ref } from 'vue'
import { starRefOf } from '@/catalogue/recordNames'
import { useFormBelow } from '@/kit/formBelow'
import { msg } from '@/kit/notices'
import type { SingerStar } from '@/types/catalogue'
import type { ArtistForm, ChosenArtist, CreditForm } from '@/types/catalogueForms'

const MOST = 3

type Named = Pick<ChosenArtist, 'id'>
const isSame = (one: Named) => (other: Named) => String(one.id) === String(other.id)
const idsOf = (artists: Named[] = []) => artists.map(({ id }) => id).join('、')

interface Options {
  /** One artist instead of up to three. */
  isRadio: boolean
  /** The artists fill a line of credits. */
  isCredit: boolean
  /** How many pages below the form lies. */
  depth?: number
  /** The choice made so far on the page below. */
  checkList?: Ref<ChosenArtist[]>
}

/** The artists that a form gets, in the order in which they are chosen. */
export function useArtistChoice({ isRadio, isCredit, depth, checkList: known }: Options) {
  const { form, writeBackToPrevPage } = useFormBelow<ArtistForm & CreditForm>(
    isCredit ? 'creditList' : 'starObjList',
    depth,
  )
  const checkList = known ?? shallowRef<ChosenArtist[]>(isCredit ? [] : [...(form?.starObjList ?? [])])

  const isPicked = (artist: SingerStar) => checkList.value.some(isSame(artist))

  function checkItem(artist: SingerStar, shown: SingerStar[]) {
    const others = checkList.value.filter((it) => !isSame(artist)(it))
    const picked = { ...starRefOf(artist), pic: artist.pic }
    // Of several artists that came with the form, only those stay that the user has in sight.
    if (isPicked(artist)) checkList.value = isRadio ? others.filter((it) => shown.some(isSame(it))) : others
    else if (isRadio) checkList.value = [picked]
    else if (others.length >= MOST) msg(`最多只能选择${MOST}个`)
    else checkList.value = [...others, picked]
  }

  function fillCredit() {
    const credit = form?.creditList?.[form.creditIndex ?? -1]
    if (credit) credit.value = checkList.value.map(({ starName, id }) => `${starName}/${id}`)
    writeBackToPrevPage({ isUpdateCredit: true })
  }

  function okCheck() {
    if (checkList.value.length === 0) return msg('请选择艺术家')
    if (isCredit) return fillCredit()
    const isChanged = idsOf(form?.starObjList) !== idsOf(checkList.value)
    writeBackToPrevPage({ starObjList: checkList.value, ...(isChanged && { recordObj: undefined }) })
  }

  const noCheck = () => writeBackToPrevPage({ starObjList: [] })

  return { form, checkList, isPicked, checkItem, okCheck, noCheck }
}

export type ArtistChoice = ReturnType<typeof useArtistChoice>
