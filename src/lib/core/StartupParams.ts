/**
 * What the app is to open the next time it starts its main route: another paper, an issue, a page, an article, and
 * the tokens that came with a link. Kept in memory only.
 */
import { isSaneCredential, isSaneName } from '../utils/outsideTexts'

export type StartupParams = Record<string, unknown>

const ISSUE_KEYS = ['selDate', 'date', 'issue']

/** All others are names and numbers. */
const TOKEN_KEYS = ['token', 'onetimetoken', 'preview']

let folivoxStartupParams: StartupParams = {}

export function setFolivoxStartupParams(params: StartupParams): void {
  folivoxStartupParams = withoutOverlong(params)
}

/**
 * Lays `params` over what is there, in a new record: whoever holds the old one keeps seeing the old values. A missing value
 * leaves no key, which would already ask for an issue.
 */
export function updateFolivoxStartupParams(params: StartupParams = {}): void {
  const merged = Object.entries({ ...folivoxStartupParams, ...withoutOverlong(params) })
  folivoxStartupParams = Object.fromEntries(merged.filter(([, value]) => value !== undefined))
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

function withoutOverlong(params: StartupParams): StartupParams {
  const isSane = ([key, value]: [string, unknown]) =>
    typeof value !== 'string' || (TOKEN_KEYS.includes(key) ? isSaneCredential : isSaneName)(value)
  return Object.fromEntries(Object.entries(params).filter(isSane))
}
