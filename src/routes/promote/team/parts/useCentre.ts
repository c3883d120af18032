import { useResource } from '@/kit/resource'
import { showConfirm } from '@/kit/dialogs'
import { call, type Outcome } from '@/kit/http'
import { openPage, redirectTab, switchTab, usePage } from '@/kit/pages'
import { type DistributorInfo, type OwnProfile, type PartnerCount } from '@/types/distribution'
import { distribution_config, distribution_info, distribution_join, partner_count, user_info } from '@/types/endpoints'
import { PHONE_FIELD_NAME, missingFieldNames } from './missingFields'

interface Centre {
  profile: OwnProfile
  info: DistributorInfo
  /** Absent if the request failed. */
  count?: PartnerCount
  /** Names of the required profile fields that are empty. */
  missing: string[]
}

/** Loads the distributor centre. In programmes without an application, opening it makes the user a distributor. */
async function loadCentre(): Promise<Outcome<Centre>> {
  const [profileResponse, programme] = await Promise.all([call('GET', user_info), call('POST', distribution_config)])
  if (!profileResponse.ok) return profileResponse
  if (!programme.ok) return programme
  const { data: profile = {} } = profileResponse
  const { distributionApply, distributionNeedParam } = programme.data ?? {}
  if (String(distributionApply) === '0' && String(profile.isDistriUser) === '0') {
    const joined = await call('POST', distribution_join, { distributionApply: 0 })
    if (!joined.ok) return joined
  }
  const [info, count] = await Promise.all([call('GET', distribution_info), call('GET', partner_count)])
  if (!info.ok) return info
  const missing = missingFieldNames(profile, distributionNeedParam)
  return {
    ok: true,
    data: { profile, info: info.data ?? {}, count: count.ok ? (count.data ?? {}) : undefined, missing },
  }
}

export function useCentre() {
  const { isActive } = usePage()
  const centre = useResource(loadCentre)

  /** Asks the user to complete the profile, because payouts need the missing fields. Cancelling leaves the centre. */
  async function getshow(missing: string[]) {
    const content = `请您先完善必要的信息：${missing.join(',')}`
    const isConfirmed = await showConfirm({ content, confirmText: '去完善' })
    // The dialog was closed because another page opened, not by the user.
    if (!isActive.value) return
    if (!isConfirmed) switchTab('pages/user/user')
    else if (missing.includes(PHONE_FIELD_NAME)) openPage('topic/bind/index')
    else redirectTab('mine/userinfo/userinfo')
  }

  async function loadAndCheckProfile() {
    if (!(await centre.load()) || !isActive.value) return
    const { missing } = centre.data!
    if (missing.length > 0) void getshow(missing)
  }
  return Object.assign(centre, { loadAndCheckProfile })
}
