import { useResource, type Resource } from '@/kit/resource'
import { showConfirm } from '@/kit/dialogs'
import { call, type Outcome } from '@/kit/http'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage, redirectTab, switchTab, usePage } from '@/kit/pages'
import { type DistributorInfo, type OwnProfile, type PartnerCount } from '@/types/distribution'
import { distribution_config, distribution_info, distribution_join, partner_count, user_info } from '@/types/endpoints'
import { PHONE_FIELD_NAME, missingFieldNames } from './missingFields'

interface Centre {
  profile: OwnProfile
  info: DistributorInfo
  /** Absent until a request for them succeeds. */
  customerCounts?: PartnerCount
}

/**
 * Loads the distributor centre. If the programme requires no application, this also makes the user a distributor. Keeps
 * the previous customer counts if only their request fails.
 *
 * `onProfile` receives the names of the required profile fields that are empty, before the user joins: the server may
 * refuse users with an incomplete profile.
 */
async function loadCentre(onProfile: (missingFields: string[]) => void, previous?: Centre): Promise<Outcome<Centre>> {
  const [profileResponse, configResponse] = await Promise.all([
    call('GET', user_info),
    call('POST', distribution_config),
  ])
  if (!profileResponse.ok) return profileResponse
  if (!configResponse.ok) return configResponse
  const { data: profile = {} } = profileResponse
  const { distributionApply, distributionNeedParam } = configResponse.data ?? {}
  onProfile(missingFieldNames(profile, distributionNeedParam))
  if (String(distributionApply) === '0' && String(profile.isDistriUser) === '0') {
    const joinResponse = await call('POST', distribution_join, { distributionApply: 0 })
    if (!joinResponse.ok) return joinResponse
  }
  const [infoResponse, countResponse] = await Promise.all([call('GET', distribution_info), call('GET', partner_count)])
  if (!infoResponse.ok) return infoResponse
  return {
    ok: true,
    data: {
      profile,
      info: infoResponse.data ?? {},
      customerCounts: countResponse.ok ? (countResponse.data ?? {}) : previous?.customerCounts,
    },
  }
}

export function useCentre() {
  const { isActive } = usePage()
  let missingFields: string[] = []
  let lastRequestNumber = 0
  const centre: Resource<Centre> = useResource(() => {
    const requestNumber = ++lastRequestNumber
    return loadCentre((fieldNames) => {
      // A late response could contain the profile as it was before the user has completed it.
      if (requestNumber === lastRequestNumber) missingFields = fieldNames
    }, centre.data)
  })

  /** Asks the user to complete the profile. Cancelling leaves the centre. */
  const getshow = oneAtATime(async (fieldNames: string[]) => {
    const content = `请您先完善必要的信息：${fieldNames.join(',')}`
    const isConfirmed = await showConfirm({ content, confirmText: '去完善' })
    // The dialog has closed because another page opened, not because the user has answered.
    if (!isActive.value) return
    if (!isConfirmed) switchTab('pages/user/user')
    else if (fieldNames.includes(PHONE_FIELD_NAME)) openPage('topic/bind/index')
    else redirectTab('mine/userinfo/userinfo')
  })

  async function loadAndCheckProfile() {
    missingFields = []
    await centre.load()
    if (isActive.value && missingFields.length > 0) void getshow(missingFields)
  }
  return Object.assign(centre, { loadAndCheckProfile })
}
