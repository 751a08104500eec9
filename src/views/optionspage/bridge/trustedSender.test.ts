/*
 * Checks `mayAsk` against combinations of sender, command, request and reader. Each test first
 * calls `open`, which registers one paper as "own" and makes it the active one; the login fields
 * passed in decide whether that paper is a stranger's and whether somebody is logged in. The
 * expectations then follow the three ways to a yes: a trusted sender, the paper's own page asking
 * about its own paper, and a login that puts nobody out. Setups live in a shared map, which is
 * emptied after each test.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { LoginStatus } from '../../../lib/config/LoginStatus'
import { app } from '../../../lib/core/AppValues'
import { getPaperSetupManager, type PSetup } from '../../../lib/core/Services'
import { takeLogs } from '../../../lib/utils/testLogs'
import type { PageRequest } from './pageRequests'
import { mayAsk } from './trustedSender'

const PAPER = 'https://papers.of-our-own.example'
const OPENED = 'https://mode.of-our-own.example/page'

// Refusals are logged as warnings, and nearly every test here provokes some.
beforeEach(() => takeLogs(/A page that isn’t the paper’s own asks in vain for/))
afterEach(() => getPaperSetupManager().pSetups.clear())

/**
 * The paper's server lies outside the domain of `app.server`, so its pages count through the setup
 * alone. Setting `strangers` takes that trust away, and `VMUID` stands for a reader who is logged
 * in.
 */
function open(login: Partial<LoginStatus> = {}) {
  app.server = 'https://daily.papers.example'
  const loginStatus = Object.assign(new LoginStatus(), login)
  // The path is there on purpose: pages are compared by origin, so a sender with another path or
  // query on this host still matches.
  const optionspageConfig = { getBaseURL: () => `${PAPER}/initpage.php` }
  const setup = { pSetup: 'own', machine: PAPER, originalMachine: PAPER, optionspageConfig, loginStatus }
  getPaperSetupManager().pSetups.set('own', setup as never)
  getPaperSetupManager().setActivePSetup('own')
  return setup as unknown as PSetup
}

/**
 * The last entry holds a harmless name as well. Every command name found in the text is checked,
 * so "alert" can't carry "getFromKey" through.
 */
const STORED = ['getUserInfo', 'getFromKey', 'xc_initPage_setNewspaperAndRead', 'alert-getFromKey']
const HARMLESS = ['closeWindow', 'backButtonClicked', 'openInAppBrowser', 'confirm']

test.each<[sender: string, page: string, getsStored: boolean]>([
  ['a server of the service', 'https://tidings.papers.example/initpage.php?tab=login', true],
  ['the paper’s own options page', `${PAPER}/initpage.php`, true],
  ['a page that the app’s own code has opened', OPENED, true],
  ['a site that a link has led to', 'https://foreign.example/initpage.php', false],
  ['a name that only looks like the service', 'https://papers.example.foreign.example/', false],
  ['the same host without encryption', PAPER.replace('https', 'http'), false],
  ['a page that hides where it comes from', '', false],
])('%s', (_, sender, getsStored) => {
  open({})
  // The harmless commands pass for each of these senders, even the one without an address, because
  // login pages can lie anywhere.
  for (const command of STORED)
    expect(mayAsk(command, {}, sender, { ownPages: [OPENED] }), command).toBe(getsStored)
  for (const command of HARMLESS)
    expect(mayAsk(command, {}, sender, { ownPages: [OPENED] }), command).toBe(true)
})

test('a strange paper’s own page gets nothing that was stored for others', () => {
  open({ strangers: PAPER })
  expect(mayAsk('getUserInfo', {}, `${PAPER}/initpage.php`)).toBe(false)
})

// When a server is named, it alone decides: "own-xp-sport" passes with the paper's machine.
// Without a server the name must be exactly "own", so "north" fails.
test.each<[asked: string, request: PageRequest, isAllowed: boolean]>([
  ['xc_initPage_setNewspaperAndRead', { pSetup: 'own-xp-sport', machine: PAPER }, true],
  ['xc_initPage_setNewspaperAndRead', { pSetup: 'own' }, true],
  ['xc_initPage_setNewspaperAndRead', { pSetup: 'north' }, false],
  ['xc_initPage_setNewspaperAndRead', { pSetup: 'north', machine: 'https://north.papers.example' }, false],
  ['returnFromLogin', { username: 'ann', password: 'x', machine: PAPER }, true],
  ['returnFromLogin', { username: 'ann', machine: PAPER, pSetup: 'own' }, true],
  ['returnFromLogin', { username: 'ann', machine: 'https://north.papers.example' }, false],
  ['xc_initPage_logout', {}, true],
  ['xc_initPage_logout-getFromKey', {}, false],
])(
  'a strange paper’s own page serves its readers, there and nowhere else: %s %j',
  (asked, request, isAllowed) => {
    // Somebody is logged in, so that the foreign sender below is refused the login commands too,
    // not just the logout.
    const setup = open({ strangers: PAPER, VMUID: '3' })
    expect(mayAsk(asked, request, `${PAPER}/initpage.php`)).toBe(isAllowed)
    expect(mayAsk(asked, request, 'https://foreign.example/initpage.php')).toBe(false)
    // What it says of itself makes it no other paper.
    Object.assign(setup, { machine: 'https://north.papers.example' })
    // The setup now claims a trusted server. `concernsPaper` drops such a claim and compares with
    // `originalMachine`, so the answers stay as they were.
    expect(mayAsk(asked, request, `${PAPER}/initpage.php`)).toBe(isAllowed)
  },
)

// In the third row the machine fits, but no setup "own-xp-sport" is registered, so there is no
// login status to check and a foreign page is refused.
test.each<[request: PageRequest, isAllowed: boolean]>([
  [{}, true],
  [{ machine: PAPER }, true],
  [{ machine: PAPER, pSetup: 'own-xp-sport' }, false],
  [{ machine: 'https://north.papers.example' }, false],
  [{ machine: 'https://north.papers.example', pSetup: 'own' }, false],
  [{ pSetup: 'north' }, false],
])('from a strange paper nobody is logged in elsewhere, though he is out there: %j', (request, isAllowed) => {
  const { loginStatus } = open({ strangers: PAPER })
  // With "north" registered and logged out, its refusal comes from the stranger's paper being
  // open, not from an unknown name.
  getPaperSetupManager().pSetups.set('north', { loginStatus: new LoginStatus() } as never)
  expect(loginStatus?.isLoggedIn()).toBe(false)
  const login = { ...request, username: 'ann', password: 'x' }
  // Having been sent there to log in makes no difference: the check for a stranger's paper comes
  // before `isForLogin` is looked at.
  for (const isForLogin of [false, true])
    expect(mayAsk('returnFromLogin', login, 'https://foreign.example/login', { isForLogin })).toBe(isAllowed)
  // The paper's own page needs only the right server, so the row with "own-xp-sport" is refused to
  // the foreign page and allowed here.
  const isOfPaper = isAllowed || request.machine === PAPER
  expect(mayAsk('returnFromLogin', login, `${PAPER}/initpage.php`)).toBe(isOfPaper)
})

// No server means the open paper. Otherwise it has to be a trusted one or the open paper's own,
// since a login makes that server's paper the open one.
test.each([
  ['', true],
  [PAPER, true],
  ['https://north.papers.example', true],
  ['https://foreign.example', false],
])('a foreign page may log in to "%s": %s', (machine, isAllowed) => {
  open({})
  expect(mayAsk('returnFromLogin', { machine, token: 'x' }, 'https://foreign.example/login')).toBe(isAllowed)
})

// A foreign page needs three things: a known paper, a reader who is out or let in by his network
// address, and a name, number or token. A password alone identifies nobody.
test.each<[reader: string, login: Partial<LoginStatus>, request: PageRequest, isAllowed: boolean]>([
  ['nobody', {}, { username: 'ann', password: 'x' }, true],
  ['nobody', {}, { VMUID: '7' }, true],
  ['nobody, with nothing to know him by', {}, { password: 'x' }, false],
  ['nobody, for a paper that isn’t there', {}, { username: 'ann', pSetup: 'other' }, false],
  ['somebody', { VMUID: '3' }, { username: 'ann', password: 'x' }, false],
  ['somebody, naming his paper', { VMUID: '3' }, { token: 'x', pSetup: 'own' }, false],
  ['whoever is in the office', { VMUID: '3', allowedIPUser: true }, { username: 'ann' }, true],
])('a foreign page logs in a reader in place of %s', (_, login, request, isAllowed) => {
  open(login)
  expect(mayAsk('returnFromLogin', request, 'https://foreign.example/login')).toBe(isAllowed)
  // The paper's own page passes in every row, because this paper is no stranger's and its sender
  // is trusted outright.
  expect(mayAsk('returnFromLogin', request, PAPER)).toBe(true)
})

test('who was sent to log in on another site can renew his login', () => {
  open({ VMUID: '3' })
  const request = { token: 'x' }
  expect(mayAsk('returnFromLogin', request, 'https://foreign.example/login')).toBe(false)
  // `isForLogin` lifts only the rule against replacing a reader who is logged in. Stored values
  // stay out of reach, as the next line shows.
  expect(mayAsk('returnFromLogin', request, 'https://foreign.example/login', { isForLogin: true })).toBe(true)
  expect(mayAsk('getUserInfo', {}, 'https://foreign.example/login', { isForLogin: true })).toBe(false)
})
