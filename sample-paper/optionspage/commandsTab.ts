/** All that an options page can ask of the app, each with its parameters to fill in. The app's answers are printed below. */
import type { Answer, Question } from '../answers.ts'
import { issueDate } from '../issueDates.ts'
import { escapeHtml } from '../sheet.ts'
import { page } from './frame.ts'

/**
 * Builds a form for each command that a page can send to the app. commandsFor gives the names and
 * parameters, some of them filled from the question, and commandsTab turns every entry into a form
 * that folds out. A new command needs only a new entry there.
 */
type Parameters = Record<string, string>

/** With values to begin with. */
function commandsFor({ query, origin, service }: Question): Record<string, Parameters> {
  const pSetup = query.get('pSetup') ?? ''
  // Yesterday's issue, as issueDate counts mornings back. Both commands that open a newspaper
  // share these parameters.
  const issue = { pSetup, machine: origin, issue: issueDate(1), edition: 'Main' }
  const address = `${service}/optionspage.stable.1/options.php?tab=help&hideTabs=1`
  return {
    getFromKey: { key: 'network' },
    setFromKey: { key: 'page_note', value: 'It\'s "noted"', callback: 'answers.done' },
    removeKey: { key: 'page_note' },
    setPrefEdi: { key: 'network', value: '1' },
    getConfigDump: {},
    storeUserInfo: { paperName: 'smp', username: 'reader@example.com', password: 'blue sky', extra: '' },
    getUserInfo: { paperName: 'smp' },
    returnFromLogin: { pSetup, machine: origin, username: 'reader@example.com', password: 'morning' },
    xc_initPage_logout: {},
    getSavedIssues: {},
    getIssuesUsedSpace: {},
    xc_initPage_setNewspaperAndRead: issue,
    xc_initPage_setExternalNewspaper: issue,
    xc_loadLatestPublication: {},
    deleteIssue: {},
    clearStorage: {},
    restoreDefaults: {},
    alert: { title: 'A title', message: 'A message', okLabel: 'Good' },
    confirm: { message: 'Shall we?', okLabel: 'Yes', cancelLabel: 'No', callback: 'answers.done' },
    displayLoader: { show: '1' },
    openInAppBrowser: { url: address, callback: 'answers.done', close: '' },
    xc_openBrowser: { url: address },
    xc_openAccessibilityMode: { url: address, callback: 'answers.done' },
    openNativeSettingsScreen: {},
    showDebugInfo: {},
    xc_openRSSReader: {},
    openTabHome: {},
    backButtonClicked: {},
    closeOptionPage: {},
    closeWindow: {},
  }
}

export function commandsTab(question: Question): Answer {
  const forms = Object.entries(commandsFor(question)).map(([name, parameters]) => {
    // Only the values are escaped: the keys are written out above, while pSetup comes from the
    // query and lands in an attribute.
    const fields = Object.entries(parameters).map(
      ([key, value]) => `<label>${key} <input name="${key}" value="${escapeHtml(value)}"></label>`,
    )
    return `<details><summary>${name}</summary><form action="local://${name}">${fields.join('')}<button>Send</button></form></details>`
  })
  // The list of answers is empty at first and is there before the script runs. Being a polite live
  // region, it has screen readers announce new entries without interrupting.
  return page(question, {
    tab: 'commands',
    title: 'What a page can ask',
    body: `<ol class="answers" aria-label="Answers" aria-live="polite"></ol>${forms.join('')}`,
    script: 'printAnswers()',
  })
}
