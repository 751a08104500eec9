/** The tabs about the reader's subscription. After a login the page goes on to the issue that he came for. */
import type { Answer, Question } from '../answers.ts'
import { issueDate } from '../issueDates.ts'
import { paperSetup } from '../paperSetup.ts'
import { commandAddress, escapeHtml } from '../sheet.ts'
import { page, tabLink } from './frame.ts'
import { dayOf, openIssue, titleOf } from './issueTabs.ts'

/**
 * Shows the subscription to a reader whose number is in the query, and the login form to anybody
 * else. The tabs here get the issue in question from wanted, which reads it from the query. It is
 * handed on from tab to tab in the links: a refused reader goes from validationTab to loginTab
 * with issue and edition, and the form there carries the address that opens them.
 */
export function accountTab(question: Question): Answer {
  // A missing or empty VMUID counts as 0 and a text as NaN; neither is above 0, so both lead to
  // the login.
  return Number(question.query.get('VMUID')) > 0 ? subscription(question) : loginTab(question)
}

/** Of the issue that was refused, or that is open; else this morning's. */
function wanted({ query }: Question): { issue: string; edition: string } {
  // With || an empty value counts as missing too: "issue=&edition=Harbour" means this morning's
  // Harbour.
  return { issue: query.get('issue') || issueDate(0), edition: query.get('edition') || 'Main' }
}

function subscription(question: Question): Answer {
  const { issue, edition } = wanted(question)
  // The name of the reader is kept under a key that begins with the database from the setup.
  // JSON.stringify below puts it into the script as a quoted text.
  const key = `${paperSetup(question).udbDatabase}_username`
  return page(question, {
    tab: 'account',
    title: 'Your account',
    body: `<dl>
      <dt>Reader</dt><dd data-username>No ${escapeHtml(question.query.get('VMUID') ?? '')}</dd>
      <dt>Subscription</dt><dd>Every morning, on all your devices</dd>
    </dl>
    <p><a href="devices.php">Devices and invoices</a> <a href="devices.php?page=invoice">Last invoice</a></p>
    <p><a class="button strong" href="${openIssue(question, issue, edition)}">Read ${titleOf(edition)}</a>
    <a class="button" data-logout="${tabLink(question, 'login', { VMUID: '' })}" href="${commandAddress('xc_initPage_logout')}">Log out</a></p>`,
    script: `inApp(() => ask('getFromKey', { key: ${JSON.stringify(key)} }))
      onLogout()`,
  })
}

export function loginTab(question: Question): Answer {
  const { query, origin } = question
  const hidden = { pSetup: query.get('pSetup') ?? '', machine: origin, remember: '1' }
  const fields = Object.entries(hidden).map(
    ([name, value]) => `<input type="hidden" name="${name}" value="${escapeHtml(value)}">`,
  )
  const { issue, edition } = wanted(question)
  // The form's own address is a command to the app and says nothing of the issue, so the way
  // onward is kept beside it in data-next.
  const next = openIssue(question, issue, edition)
  // The tab is called login even when accountTab led here.
  return page(question, {
    tab: 'login',
    title: 'Log in',
    body: `<p>With your subscription you read every issue, on all your devices.</p>
    <form class="login" action="local://returnFromLogin" data-next="${next}">${fields.join('')}
      <label>E-mail <input name="username" type="email" autocomplete="username" required></label>
      <label>Password <input name="password" type="password" autocomplete="current-password" required></label>
      <p role="alert"></p>
      <button class="strong">Log in</button>
      <button type="button" data-card="devices.php?page=card">Use your library card</button>
    </form>
    <p class="note">Forgotten your password? <a href="${tabLink(question, 'contact')}">Ask the desk.</a></p>`,
    script: 'onLogin()',
  })
}

export function validationTab(question: Question): Answer {
  const { query } = question
  // The warning goes before any refusal: with "warning=1&valErrCode=4" only the devices are spoken
  // of, and no issue is looked up.
  if (query.get('warning') === '1') {
    return page(question, {
      tab: 'validation',
      title: 'Many devices',
      body: `<p>Your account is used on many devices. Are all of them yours?</p>
      <p><a class="button strong" href="devices.php">Your devices</a></p>`,
    })
  }
  const { issue, edition } = wanted(question)
  const isUnknown = query.get('valErrCode') === '4'
  const reason = isUnknown
    ? 'Log in, and it opens.'
    : 'It is not part of your subscription. The desk will gladly help you.'
  // Only the link to the login takes issue and edition along. Without them wanted would fall back
  // to this morning's Main after the login, not the issue that was refused.
  const way = isUnknown
    ? `<a class="button strong" href="${tabLink(question, 'login', { issue, edition })}">Log in</a>`
    : `<a class="button strong" href="${tabLink(question, 'contact')}">Write to the desk</a>`
  return page(question, {
    tab: 'validation',
    title: 'For subscribers',
    body: `<p>${titleOf(edition)} of ${dayOf(issue)} is kept for subscribers. ${reason}</p>
    <p>${way} <a class="button" href="${tabLink(question, 'home')}">All issues</a></p>`,
  })
}
