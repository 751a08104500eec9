/** The paper's own pages for issues, account and settings, one for each tab. */
import type { Answer, Operation, Question } from './answers.ts'
import { describeDay } from './issueLists.ts'
import { listedIssues } from './issues.ts'
import { editions } from './printedFiles.ts'
import { command, escapeHtml, list, sheet } from './sheet.ts'
import { entry } from './switches.ts'

/** Scripts that stand for a tab by their name; for any other the query key `tab` tells. */
const SCRIPTS: Record<string, string> = {
  'ipad_login.php': 'login',
  'ipad_connection.php': 'connection',
  'ipad_help.php': 'help',
  'ipad_contact.php': 'contact',
}

/**
 * The keys are the values that `tab` may have, and the values of SCRIPTS have to be among them.
 * Here login and account show the same form.
 */
const TABS: Record<string, Operation> = {
  home: issuesTab,
  login: loginTab,
  account: loginTab,
  validation: validationTab,
  connection: settingsTab,
  help: () => sheet('Help', '<p>Swipe to turn the pages. Tap an article to read its text.</p>'),
  contact: () => sheet('Contact', '<p>Write to <a href="mailto:desk@example.com">desk@example.com</a>.</p>'),
}

export const optionPage: Operation = question => {
  // "/a/ipad_login.php" gives "ipad_login.php". Without a slash lastIndexOf gives -1, and the
  // whole path is taken.
  const script = question.path.slice(question.path.lastIndexOf('/') + 1)
  // The script's name wins over the query: "ipad_login.php?tab=help" still shows the login. Only a
  // missing `tab` leads home; an empty one is kept and finds no tab.
  const tab = entry(SCRIPTS, script) ?? question.query.get('tab') ?? 'home'
  // A tab that isn't in the table gets a sheet with a way to the issues instead of a failure.
  return (
    entry(TABS, tab)?.(question) ?? sheet('Not here yet', `<p>${command('openTabHome', 'All issues')}</p>`)
  )
}

function issuesTab({ query, origin }: Question): Answer {
  const pSetup = query.get('pSetup') ?? ''
  // The edition's name is both the label of the link and one of its parameters.
  const open = (issue: string, edition: string) =>
    command('xc_initPage_setNewspaperAndRead', edition, { pSetup, machine: origin, issue, edition })
  // One line for each issue, with a link for every edition in it.
  const days = listedIssues().map(issue => {
    return `${describeDay(issue).dateLabelAccessibility}: ${editions.map(({ name }) => open(issue, name)).join(', ')}`
  })
  return sheet('Issues', `${list(days)}<p>${command('closeOptionPage', 'Close')}</p>`)
}

function loginTab({ query, origin }: Question): Answer {
  const hidden = { pSetup: query.get('pSetup') ?? '', machine: origin, remember: '1' }
  const fields = Object.entries(hidden).map(
    ([name, value]) => `<input type="hidden" name="${name}" value="${escapeHtml(value)}">`,
  )
  return sheet(
    'Account',
    `<form action="local://returnFromLogin">${fields.join('')}
      <label>E-mail <input name="username" autocomplete="username"></label>
      <label>Password <input name="password" type="password" autocomplete="current-password"></label>
      <button>Log in</button>
    </form>
    <p>${command('xc_initPage_logout', 'Log out')}</p>`,
  )
}

function validationTab({ query }: Question): Answer {
  // The code is compared as text. Only "4" asks for a login; any other, or none, tells of the
  // subscription.
  const isUnknown = query.get('valErrCode') === '4'
  const reason = isUnknown ? 'Log in to read this issue.' : 'This issue is not part of your subscription.'
  return sheet('Sorry', `<p>${reason}</p><p>${command('openTabLogin', 'Log in')}</p>`)
}

function settingsTab({ query }: Question): Answer {
  const choices = { '0': 'Small pictures only', '1': 'Pages as needed', '2': 'Everything at once' }
  const links = Object.entries(choices).map(([value, label]) => {
    // Without `network` in the query this is null, and no choice is marked as the present one.
    const isCurrent = query.get('network') === value
    return command('setPrefEdi', label, { key: 'network', value }) + (isCurrent ? ' (now)' : '')
  })
  return sheet('Downloads', `${list(links)}<p>${command('closeOptionPage', 'Close')}</p>`)
}
