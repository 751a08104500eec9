/** The newsstand's parts in tests: what its host gives, and editions as the paper's server describes them. */
import type { EditionsAnswer } from './api/API'
import type { ContainerProps } from './container/ContainerProps'
import { parseEditions } from './editions/parseEditions'
import { LiveConfig } from './settings/LiveConfig'
import { PaperSetupConfig } from './settings/PaperSetupConfig'
import { UserConfig } from './settings/UserConfig'
import { LocaleConfig } from './texts/LocaleConfig'

const ignore = () => {}

export const hostProps: ContainerProps = {
  pSetup: 'daily',
  server: 'https://paper.example',
  onRouteChange: ignore,
  onPSetupError: ignore,
  onLocaleError: ignore,
  onUserSettingsError: ignore,
  onEditionsError: ignore,
  onSpecialsError: ignore,
}

/** As if all had been loaded, with these settings. */
export function configure(
  setup: Partial<PaperSetupConfig> = {},
  user: Partial<UserConfig> = {},
  props: Partial<ContainerProps> = {},
): void {
  LiveConfig.setInitialProps({ ...hostProps, ...props })
  // Assigning onto real instances keeps their methods and the defaults of every field that a test
  // doesn't name.
  const mPSetup = Object.assign(new PaperSetupConfig('daily'), setup)
  const mLocale = new LocaleConfig()
  // Sets the language without `init`, so no language pack is fetched and the paper's own texts
  // stay empty. The language applies to the whole app, beyond this one instance.
  mLocale.initI18n(mPSetup)
  LiveConfig.addProps({ mPSetup, mLocale, mUserSettings: Object.assign(new UserConfig(), user) })
}

type Described = Record<string, unknown> & { days?: readonly string[]; group?: Record<string, Described> }

/** Each edition with the days of March on which it appeared. */
export function editionsOf(tree: Record<string, Described>) {
  return parseEditions(answerOf(tree))
}

export function answerOf(tree: Record<string, Described>): EditionsAnswer {
  return { edition: tree, pics: Object.fromEntries(picsOf(tree)) }
}

/**
 * Flattens the tree: `{ Main: { days: ['05'], group: { North: { days: ['06'] } } } }` gives `Main`
 * with `20240305` and `North` with `20240306`, side by side. Names must differ across all levels,
 * or the later one replaces the earlier. Days need two digits.
 */
function picsOf(tree: Record<string, Described>): [string, unknown][] {
  return Object.entries(tree).flatMap(([name, { days = [], group = {} }]) => [
    [name, Object.fromEntries(days.map(day => [`202403${day}`, { dateLabel: `${day} March` }]))],
    ...picsOf(group),
  ])
}

/**
 * Turns issues back into the days that the tree was written with: `20240305` becomes `05`. A date
 * of another month stays whole.
 */
export const days = (issues: readonly { getIssue(): string }[]) =>
  issues.map(issue => issue.getIssue().replace('202403', ''))
