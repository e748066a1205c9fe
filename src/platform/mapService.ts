import { mapServiceKey, mapServiceUrl } from '@/settings'
import type { District, DrivingRoutes, InputTips, Regeo, Weather } from '@/types'
import { failureText } from '@/utils/failures'
import { http } from './http'

const TIMEOUT = 20_000

/** Removes empty lists, which the service may send in place of an absent text. */
const withoutEmptyLists = (answer: unknown) =>
  JSON.parse(JSON.stringify(answer), (name, value) =>
    name && Array.isArray(value) && !value.length ? undefined : value,
  )

/** Sends a request to the map service. Positions in `params` are texts: longitude, a comma, latitude. */
async function ask<T>(path: string, params: Record<string, string | number>): Promise<T> {
  const { statusCode, data } = await http({
    url: mapServiceUrl + path,
    params: { ...params, key: mapServiceKey || undefined },
    timeout: TIMEOUT,
  })
  // A gateway may put a page of its own in place of the answer.
  if (statusCode !== 200 || typeof data !== 'object' || failureText(data)) throw data
  return withoutEmptyLists(data) as T
}

export const getRegeo = (params: { location: string }) => ask<Regeo[]>('regeo', params)
export const getInputtips = (params: { keywords: string; location?: string }) => ask<InputTips>('inputtips', params)
export const getDrivingRoute = (params: { origin: string; destination: string; strategy?: number }) =>
  ask<DrivingRoutes>('driving', params)
export const getDistrict = (params: { name: string }) => ask<District>('district', params)
export const getWeather = (params: { city: string }) => ask<Weather>('weather', params)
