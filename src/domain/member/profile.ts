import { editBasicInfoApi } from '@/api/lzApi'
import { refreshMember } from '@/domain/session'
import { hideLoading, showLoading, tellFailure } from '@/platform/feedback'
import { chooseImages, type ChosenImage } from '@/platform/files'
import type { ApiResponse } from '@/types'

interface Profile {
  headImg?: string
  nickname?: string
  /** 1 male, 2 female, 0 not disclosed. */
  sex?: number
}

/** Saves what is given of it. The member's record, asked for anew, shows it a moment later. */
export async function saveProfile(profile: Profile): Promise<ApiResponse> {
  const answer = await editBasicInfoApi(profile)
  refreshMember().catch(console.error)
  return answer
}

interface AvatarChoice {
  /** Gives the address under which the picture has been stored, if it has. */
  store: (picture: ChosenImage) => Promise<string | undefined>
  loading: string
  failed: string
}

/** Lets the member choose a picture and stores it. Nothing when there is none, or it couldn't be stored. */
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
