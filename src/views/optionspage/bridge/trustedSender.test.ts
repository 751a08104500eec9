import { afterEach, expect, test } from 'vitest'
import { app } from '../../../lib/core/AppValues'
import { getPaperSetupManager, type PSetup } from '../../../lib/core/Services'
import { mayAsk } from './trustedSender'

const PAPER = 'https://papers.of-our-own.example'
const OPENED = 'https://mode.of-our-own.example/page'

afterEach(() => getPaperSetupManager().pSetups.clear())

function open(login: { strangers?: string }) {
  app.server = 'https://daily.papers.example'
  const optionspageConfig = { getBaseURL: () => `${PAPER}/initpage.php` }
  const setup = { pSetup: 'own', machine: PAPER, optionspageConfig, loginStatus: login }
  getPaperSetupManager().pSetups.set('own', setup as never)
  getPaperSetupManager().setActivePSetup('own')
  return setup as unknown as PSetup
}

const STORED = ['getUserInfo', 'getFromKey', 'xc_initPage_setNewspaperAndRead', 'alert-getFromKey']
const HARMLESS = ['closeWindow', 'backButtonClicked', 'openInAppBrowser', 'confirm', 'returnFromLogin']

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
  for (const command of STORED) expect(mayAsk(command, {}, sender, [OPENED]), command).toBe(getsStored)
  for (const command of HARMLESS) expect(mayAsk(command, {}, sender, [OPENED]), command).toBe(true)
})

test('a strange paper’s own page gets nothing that was stored for others', () => {
  open({ strangers: PAPER })
  expect(mayAsk('getUserInfo', {}, `${PAPER}/initpage.php`)).toBe(false)
})

test.each([
  ['', true],
  [PAPER, true],
  ['https://north.papers.example', true],
  ['https://foreign.example', false],
])('a foreign page may log in to "%s": %s', (machine, isAllowed) => {
  open({})
  expect(mayAsk('returnFromLogin', { machine }, 'https://foreign.example/login')).toBe(isAllowed)
})
