import { shallowRef, type Ref } from 'vue'
import { toArtistRef } from '@/catalogue/recordNames'
import { useFormBelow } from '@/kit/formBelow'
import { msg } from '@/kit/toasts'
import type { Artist } from '@/types/catalogue'
import type { ArtistForm, ChosenArtist, CreditForm } from '@/types/catalogueForms'

const MAX_ARTISTS = 3

type WithId = Pick<ChosenArtist, 'id'>
const isSame = (one: WithId) => (other: WithId) => String(one.id) === String(other.id)
const idsOf = (artists: WithId[] = []) => artists.map(({ id }) => id).join('、')

interface ArtistSelectionOptions {
  /** Allows only one artist instead of up to three. */
  isRadio: boolean
  /** Writes the artists into the line `creditIndex` of the form's credits instead of into `starObjList`. */
  isCredit: boolean
  /** Position of the form in the page stack: 1 if the form opened this page, 2 if the picker is in between. */
  depth?: number
  /** On the search page: the artists already selected in the picker that opened it. */
  checkList?: Ref<ChosenArtist[]>
}

/** Artists selected for a form, in the order of selection. */
export function useArtistSelection({ isRadio, isCredit, depth, checkList: initialList }: ArtistSelectionOptions) {
  const { form, writeBackToPrevPage } = useFormBelow<ArtistForm & CreditForm>(
    isCredit ? 'creditList' : 'starObjList',
    depth,
  )
  const checkList = initialList ?? shallowRef<ChosenArtist[]>(isCredit ? [] : [...(form?.starObjList ?? [])])

  const isPicked = (artist: Artist) => checkList.value.some(isSame(artist))

  function checkItem(artist: Artist, visibleArtists: Artist[]) {
    const otherArtists = checkList.value.filter((it) => !isSame(artist)(it))
    const pickedArtist = { ...toArtistRef(artist), pic: artist.pic }
    // With `isRadio`, the form may still contain several artists. Unticking one then also removes those that aren't in
    // the visible list, as the user can't untick them.
    if (isPicked(artist))
      checkList.value = isRadio ? otherArtists.filter((it) => visibleArtists.some(isSame(it))) : otherArtists
    else if (isRadio) checkList.value = [pickedArtist]
    else if (otherArtists.length >= MAX_ARTISTS) msg(`最多只能选择${MAX_ARTISTS}个`)
    else checkList.value = [...otherArtists, pickedArtist]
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

export type ArtistSelection = ReturnType<typeof useArtistSelection>
