import { shallowRef, type Ref } from 'vue'
import { toArtistRef } from '@/catalogue/recordNames'
import { useFormBelow } from '@/kit/formBelow'
import { msg } from '@/kit/toasts'
import type { Artist } from '@/types/catalogue'
import type { ArtistForm, ChosenArtist, CreditForm } from '@/types/catalogueForms'

const MAX_ARTISTS = 3

type WithId = Pick<ChosenArtist, 'id'>
const isSameArtist = (artist: WithId, otherArtist: WithId) => String(artist.id) === String(otherArtist.id)
const joinIds = (artists: WithId[] = []) => artists.map(({ id }) => id).join('、')

interface ArtistSelectionOptions {
  /** Allows only one artist instead of up to three. */
  isRadio: boolean
  /** The artists are for a line of the form's credits, instead of for its field `starObjList`. */
  isCredit: boolean
  /** How many pages below this one the form is: 1 if it opened this page, 2 if the artist picker is in between. */
  depth?: number
  /** Passed by the search page, which starts with the artists selected in the artist picker. */
  checkList?: Ref<ChosenArtist[]>
}

/** Artists selected for a form, in the order of selection. */
export function useArtistSelection({ isRadio, isCredit, depth, checkList: initialList }: ArtistSelectionOptions) {
  const { form, writeBackToPrevPage } = useFormBelow<ArtistForm & CreditForm>(
    isCredit ? 'creditList' : 'starObjList',
    depth,
  )
  const checkList = initialList ?? shallowRef<ChosenArtist[]>(isCredit ? [] : [...(form?.starObjList ?? [])])

  const isPicked = (artist: Artist) => checkList.value.some((it) => isSameArtist(it, artist))

  /** Selects an artist, or deselects a selected one. */
  function checkItem(artist: Artist, visibleArtists: Artist[]) {
    const otherArtists = checkList.value.filter((it) => !isSameArtist(it, artist))
    const pickedArtist = { ...toArtistRef(artist), pic: artist.pic }
    const isVisible = (it: ChosenArtist) => visibleArtists.some((visibleArtist) => isSameArtist(visibleArtist, it))
    // Even with `isRadio`, the form may already contain several artists. Deselecting one then also removes those that
    // aren't in the visible list, where the user can't deselect them.
    if (isPicked(artist)) checkList.value = isRadio ? otherArtists.filter(isVisible) : otherArtists
    else if (isRadio) checkList.value = [pickedArtist]
    else if (otherArtists.length >= MAX_ARTISTS) msg(`最多只能选择${MAX_ARTISTS}个`)
    else checkList.value = [...otherArtists, pickedArtist]
  }

  function writeBackCredit() {
    const credit = form?.creditList?.[form.creditIndex ?? -1]
    if (credit) credit.value = checkList.value.map(({ starName, id }) => `${starName}/${id}`)
    writeBackToPrevPage({ isUpdateCredit: true })
  }

  /** Writes the selected artists into the form and returns to it. */
  function okCheck() {
    if (checkList.value.length === 0) return msg('请选择艺术家')
    if (isCredit) return writeBackCredit()
    const isChanged = joinIds(form?.starObjList) !== joinIds(checkList.value)
    // If the artists have changed, the form's record is by other artists, and is removed.
    writeBackToPrevPage({ starObjList: checkList.value, ...(isChanged && { recordObj: undefined }) })
  }

  /** Removes all artists from the form and returns to it. */
  const noCheck = () => writeBackToPrevPage({ starObjList: [] })

  return { form, checkList, isPicked, checkItem, okCheck, noCheck }
}

export type ArtistSelection = ReturnType<typeof useArtistSelection>
