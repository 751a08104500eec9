/** Towns, as the paper's server knows them. */
import type { HttpResponse } from '../../../host/http/Http'
import { API } from '../../core/API'
import { getRssIndex } from '../../core/Services'
import { isList, isRecord, listOf } from '../../utils/json'
import { paperInUse } from './services'

/** In degrees, as numbers or as decimal texts. */
export type Coordinate = number | string
export type Place = { lat?: Coordinate; lon?: Coordinate }
export type City = Place & { city?: string; state?: string; zip?: string }

/** Empty when nothing was found, and when the server can't be asked. */
export const getCities = (asked: { wording: string }) => read(API.cities({ ...paperInUse(), ...asked }))

/** The nearest one first. */
export const getClosestCities = ({ lat = '', lon = '' }: Place) =>
  read(API.closestCities({ ...paperInUse(), lat, lon }))

async function read(answer: Promise<HttpResponse>): Promise<City[]> {
  try {
    return parseApiCitiesResult((await answer).data)
  } catch {
    return []
  }
}

/** One town, or a list of them. */
export function parseApiCitiesResult(body: unknown): City[] {
  return (isList(body) ? listOf(body) : [body])
    .filter(isRecord)
    .map(({ lng, ...city }) => ({ ...city, lon: lng as Coordinate | undefined }))
}

export const nameOfCity = ({ city, state }: City): string => [city, state].filter(Boolean).join(', ')

/** Where the paper is at home. */
export function placeOfPaper(): Place {
  const { latitude = '', longitude = '' } = getRssIndex()
  return { lat: latitude, lon: longitude }
}
