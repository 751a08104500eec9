/** The paper's own pages for issues, account and settings, one for each tab, and the files that they show. */
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import { type Answer, file, html, type Operation } from '../answers.ts'
import { frontPagePicture } from '../frontPages.ts'
import { keepFolder } from '../keptFolder.ts'
import { entry } from '../switches.ts'
import { accountTab, loginTab, validationTab } from './accountTabs.ts'
import { commandsTab } from './commandsTab.ts'
import { devicesPages } from './devicesPages.ts'
import { page, tabLink } from './frame.ts'
import { accessibilityTab, archiveTab, homeTab } from './issueTabs.ts'
import { routesPage } from './routesPage.ts'
import { contactTab, downloadsTab, helpTab } from './serviceTabs.ts'

/** Scripts that stand for a tab by their name; for any other the query key `tab` tells. */
const SCRIPTS: Record<string, string> = {
  'ipad_login.php': 'login',
  'ipad_connection.php': 'connection',
  'ipad_help.php': 'help',
  'ipad_contact.php': 'contact',
  'ipad_archive.php': 'archive',
}

const TABS: Record<string, Operation> = {
  home: homeTab,
  archive: archiveTab,
  accessibility: accessibilityTab,
  login: loginTab,
  access: accountTab,
  account: accountTab,
  validation: validationTab,
  connection: downloadsTab,
  help: helpTab,
  contact: contactTab,
  commands: commandsTab,
}

/** The paper is printed in them too. */
const FONTS = ['libre-franklin', 'newsreader', 'noto-serif-display'].map(name => {
  const folder = dirname(createRequire(import.meta.url).resolve(`@fontsource/${name}/package.json`))
  return keepFolder(join(folder, 'files'))
})

/** All tabs show the same ones: over a real line each would stand there without its text until they have come again. */
const kept = (answer: Answer): Answer =>
  answer.status ? answer : { ...answer, headers: { 'Cache-Control': 'max-age=3600' } }

/**
 * Everything under the site of the options page, by the first part of the path there. With `account` in its address the login
 * is left to the site that it names.
 */
export const optionPageSite: Operation = question => {
  const [, , folder, name = ''] = question.path.split('/')
  if (folder === 'covers') return kept(frontPagePicture(name.replace(/\.jpg$/, ''), 'low.jpg'))
  if (folder === 'fonts') return kept(file(name, FONTS.map(fonts => fonts.read(name)).find(Boolean)))
  if (name === 'devices.php') return devicesPages(question)
  if (folder === 'routes') return routesPage(question)
  const tab = entry(SCRIPTS, name) ?? question.query.get('tab') ?? 'home'
  const account = question.query.get('account')
  if (tab === 'login' && account) return { ...html(''), status: 302, headers: { Location: account } }
  const notHere = () =>
    page(question, {
      tab,
      title: 'Not here yet',
      body: `<p><a class="button" href="${tabLink(question, 'home')}">All issues</a></p>`,
    })
  return (entry(TABS, tab) ?? notHere)(question)
}
