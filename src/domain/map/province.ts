import { getDistrict } from '@/platform/mapService'
import { defaultPlace } from '@/settings'
import type { Position } from '@/types'
import { listOf } from '@/utils/values'
import { readLine } from './lines'

/** The rings around the home province. */
export async function findProvince(): Promise<Position[][]> {
  const { boundaries } = await getDistrict({ name: defaultPlace.province })
  return listOf(boundaries).map(readLine)
}
