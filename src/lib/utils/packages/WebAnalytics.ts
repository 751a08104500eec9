/**
 * Reports to further analytics projects of a paper through their web tags. The page that holds the tags is still to be
 * written: until then the start fails, and nothing is reported.
 */
import type { Packages, WebAnalytics as Reporter } from './contracts'

async function fail(): Promise<never> {
  throw new Error('There is no page for the web tags')
}

const reporter: Reporter = {
  debugMode() {},
  initializeWebMode: fail,
  addInstance: fail,
  setUserId: fail,
  logScreenView: fail,
  logPageView: fail,
  logEvent: fail,
}

export const WebAnalytics: Packages['WebAnalytics'] = { default: () => reporter }
