/**
 * What the app is to open the next time it starts its main route: another paper, an issue, a page, an article, and
 * the tokens that came with a link. Kept in memory only.
 */

export type StartupParams = Record<string, unknown>

const ISSUE_KEYS = ['selDate', 'date', 'issue']

let folivoxStartupParams: StartupParams = {}

export function setFolivoxStartupParams(params: StartupParams): void {
  folivoxStartupParams = params
}

/** Lays `params` over what is there, in a new record: whoever holds the old one keeps seeing the old values. */
export function updateFolivoxStartupParams(params: StartupParams = {}): void {
  folivoxStartupParams = { ...folivoxStartupParams, ...params }
}

export function getFolivoxStartupParams(): StartupParams {
  return folivoxStartupParams
}

/** An issue key counts whatever its value. */
export function isIssueInFolivoxStartupParams(): boolean {
  return ISSUE_KEYS.some(key => key in folivoxStartupParams)
}

/** The app must open the printed edition and skip the choice of a side. */
export function shouldForceFolivoxWithStartupParams(): boolean {
  return folivoxStartupParams.schemaPath === 'load' || isIssueInFolivoxStartupParams()
}

export function resetFolivoxStartupParams(): void {
  folivoxStartupParams = {}
}
