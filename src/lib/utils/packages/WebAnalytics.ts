/** Reports to further analytics projects of a paper through their web tags, which work in a page that nobody sees. */
import { HiddenPage } from '../../../host/webview/HiddenPage'
import { scriptLiteral } from '../scriptLiteral'
import type { Packages, WebAnalytics as Reporter } from './contracts'
import {
  eventNameValidator,
  eventParamsValidator,
  isFirebaseInstance,
  nameValidator,
  pageObjectValidator,
  projectValidator,
  screenObjectValidator,
} from './webTags/checks'

/**
 * Undefined before web mode starts and after it ends. Calls are then still checked, but go
 * nowhere.
 */
let page: HiddenPage | undefined
/** Each project takes them along when it is added. */
const settings: { user_id?: string; debug_mode?: boolean } = {}

const reporter: Reporter = {
  debugMode(on = false) {
    settings.debug_mode = on
  },
  async initializeWebMode() {
    // One page at most is held, so the former one goes before its successor is made.
    page?.close()
    page = new HiddenPage(import('./webTags/tagsPage').then(({ tagsPage }) => tagsPage()))
    await page.whenLoaded
  },
  endWebMode() {
    page?.close()
    page = undefined
  },
  async logEvent(name, params = {}) {
    // The checks come before the call: if one throws, the promise rejects and the page hears
    // nothing.
    eventNameValidator(name)
    eventParamsValidator(params)
    call('logEvent', name, JSON.stringify(params))
  },
  async logPageView(view) {
    pageObjectValidator(view)
    call('logPageView', JSON.stringify(view))
  },
  async logScreenView(view) {
    screenObjectValidator(view)
    call('logScreenView', JSON.stringify(view))
  },
  async setUserId(id) {
    // Nothing is sent to the page here; the next addInstance passes the id on.
    settings.user_id = id
  },
  isFirebaseInstance,
  async addInstance(project) {
    projectValidator(project)
    // The settings come last and so win over fields of the same name in the project.
    call('addProject', project.name, JSON.stringify({ ...project, ...settings }))
  },
  async removeInstance(name) {
    nameValidator(name)
    call('deleteProject', name)
  },
}

/**
 * Objects arrive as JSON texts: logEvent with "login" and { a: 1 } hands over two texts, the
 * second {"a":1}.
 */
function call(name: string, ...texts: string[]): void {
  page?.run(`${name}(${texts.map(scriptLiteral).join()})`)
}

export const WebAnalytics: Packages['WebAnalytics'] = { default: () => reporter }
