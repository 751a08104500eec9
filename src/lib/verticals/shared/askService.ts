/*
 * Sends one GET request through `API` and hands back the data of its answer. The query parameters
 * come from the address and the filter together, and a request that fails rejects for the caller.
 */
import { API } from '../../core/API'
import type { RequestOptions } from '../../core/server/requests'
import { StringUtils } from '../../utils/StringUtils'
import type { QueryParams } from '../../utils/strings/addresses'

/** Keys that stand in the address itself win. What the reader has left empty isn't sent. */
export async function askService(
  address: string,
  options: RequestOptions | undefined,
  filter: QueryParams,
  skipDefaultParams: boolean,
): Promise<unknown> {
  const { baseUrl, getParams } = StringUtils.segmentUrl(address)
  // For an address with "rows=5" and a filter with rows 10, 5 is sent. 0, false and null count as
  // values and stay.
  const keys = Object.entries({ ...filter, ...getParams }).filter(([, value]) => !isLeftEmpty(value))
  return (await API.get(baseUrl, options, Object.fromEntries(keys), skipDefaultParams)).data
}

const isLeftEmpty = (value: unknown): boolean =>
  value === undefined || value === '' || Number.isNaN(value) || (Array.isArray(value) && value.length === 0)
