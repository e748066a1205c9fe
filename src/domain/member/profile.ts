import { editBasicInfoApi } from '@/api/lzApi'
import { refreshMember, setMember } from '@/domain/session'
import { hideLoading, showLoading, tellFailure } from '@/platform/feedback'
import { chooseImages, type ChosenImage } from '@/platform/files'
import { sessionEpoch, useRootStore } from '@/store'
import type { ApiResponse, MemberInfo } from '@/types'

interface Profile {
  headImg?: string
  nickname?: string
  /** 1 male, 2 female, 0 not disclosed. */
  sex?: number
}

/** Saves the given parts of the profile. All pages then show them at once, without waiting for the reloaded profile. */
export async function saveProfile(profile: Profile): Promise<ApiResponse> {
  const epoch = sessionEpoch()
  try {
    const answer = await editBasicInfoApi(profile)
    if (epoch === sessionEpoch()) setMember({ ...useRootStore().vuex_user, ...(profile as MemberInfo) })
    return answer
  } finally {
    // The change may have been saved although its answer got lost.
    refreshMember().catch(console.error)
  }
}

interface AvatarChoice {
  /** Uploads the picture. Gives the address under which it is stored, or nothing if that has failed. */
  store: (picture: ChosenImage) => Promise<string | undefined>
  loading: string
  failed: string
}

/** Lets the member choose a picture, and uploads it. Gives its address, or nothing if none was chosen or stored. */
export async function chooseAvatar({ store, loading, failed }: AvatarChoice): Promise<string | undefined> {
  const [picture] = await chooseImages()
  if (!picture) return undefined
  showLoading(loading, true)
  try {
    const address = await store(picture)
    if (!address) throw {}
    hideLoading()
    return address
  } catch (failure) {
    tellFailure(failure, failed)
  }
}
