import { getDistrict } from '@/platform/mapService'
import { defaultPlace } from '@/settings'
import type { Position } from '@/types'
import { listOf } from '@/utils/values'
import { readLine } from './lines'

/** The borders of the home province, as closed lines. */
export async function findProvince(): Promise<Position[][]> {
  const { boundaries } = await getDistrict({ name: defaultPlace.province })
  return listOf(boundaries).map(readLine)
}
