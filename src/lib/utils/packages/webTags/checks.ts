/** What the services would refuse, or take for something else. Each check names the first rule that is broken. */
import { isRecord } from '../../json'

/**
 * Without the `u` and `i` flags, `\w` stands for ASCII letters, digits and "_" only. So
 * "read_article" passes, while "café", "read-article", an empty name and one of 41 characters
 * don't.
 */
const EVENT_NAME = /^\w{1,40}$/
/**
 * Inclusive: 25 parameters pass, and the 26th makes the check throw.
 */
const MOST_PARAMETERS = 25

/** Firebase Analytics sends events of these names by itself. */
const RESERVED_NAMES = new Set([
  'ad_activeview',
  'ad_click',
  'ad_exposure',
  'ad_impression',
  'ad_query',
  'ad_reward',
  'adunit_exposure',
  'app_background',
  'app_clear_data',
  'app_exception',
  'app_remove',
  'app_store_refund',
  'app_store_subscription_cancel',
  'app_store_subscription_convert',
  'app_store_subscription_renew',
  'app_update',
  'app_upgrade',
  'dynamic_link_app_open',
  'dynamic_link_app_update',
  'dynamic_link_first_open',
  'error',
  'first_open',
  'first_visit',
  'in_app_purchase',
  'notification_dismiss',
  'notification_foreground',
  'notification_open',
  'notification_receive',
  'os_update',
  'session_start',
  'session_start_with_rollout',
  'user_engagement',
])

/**
 * The `asserts` return type lets the compiler narrow a value after the call, so the lines after a
 * type check can use it as a string or a record. The message is put together before the call, even
 * when the rule holds.
 */
function must(holds: boolean, message: string): asserts holds {
  if (!holds) throw new Error(message)
}

/**
 * A single space counts as filled, since nothing is trimmed. Numbers and missing values don't.
 */
const isFilled = (value: unknown): value is string => typeof value === 'string' && value !== ''

/**
 * Throws on failure and so never returns false. The type comes first, as the two later checks need
 * a string. The lookup of reserved names minds upper and lower case: "error" is refused, "Error"
 * goes on to the check of its form.
 */
export function eventNameValidator(name: unknown): true {
  must(typeof name === 'string', 'logEvent name expected a string value.')
  must(!RESERVED_NAMES.has(name), "logEvent name is reserved and can't be used.")
  must(
    EVENT_NAME.test(name),
    `logEvent name '${name}' should contain 1 to 40 alphanumeric characters or underscores.`,
  )
  return true
}

export function eventParamsValidator(params: unknown): true {
  must(isRecord(params), "logEvent 'params' expected an object value.")
  // Counts the object's own keys, so one whose value is undefined counts too. The names and values
  // of the parameters aren't looked at.
  must(
    Object.keys(params).length <= MOST_PARAMETERS,
    `logEvent 'params' maximum number of parameters exceeded (${MOST_PARAMETERS}).`,
  )
  return true
}

export function pageObjectValidator(object: unknown): true {
  must(isRecord(object), "logPageView 'object' expected an object value.")
  // Only the type counts here: an empty title passes, a missing one doesn't.
  must(typeof object.page_title === 'string', "logPageView 'object' expected page_title")
  return true
}

export function screenObjectValidator(object: unknown): true {
  must(isRecord(object), "logScreenView 'object' expected an object value.")
  must(typeof object.firebase_screen === 'string', "logScreenView 'object' expected firebase_screen")
  return true
}

export function nameValidator(name: unknown): asserts name is string {
  must(isFilled(name), 'name must be a valid string')
}

/** One with a `projectId` is a web app of Firebase, any other a property of Google Analytics 4. */
export function isFirebaseInstance(project: unknown): boolean {
  // An empty `projectId` counts as none, so such a project is then asked for a `measurementId`.
  // Anything that is no record gives false rather than an error.
  return isRecord(project) && isFilled(project.projectId)
}

export function projectValidator(
  project: unknown,
): asserts project is Record<string, unknown> & { name: string } {
  // A project that is no record is read as an empty one, so it fails with the message about `name`
  // and not with a TypeError.
  const values = isRecord(project) ? project : {}
  // The order decides which message comes first. With a `projectId` and a name but neither `appId`
  // nor `apiKey`, the error names `appId`. A project with a `projectId` needs no `measurementId`.
  const required = isFirebaseInstance(project) ? ['name', 'appId', 'apiKey'] : ['name', 'measurementId']
  for (const key of required) must(isFilled(values[key]), `${key} must be a valid string`)
}
