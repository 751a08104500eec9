/** The web pages and layout files that the paper's setup and the app's requests name. */
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { adFile } from './ads/adPages.ts'
import { type Answer, failure, file, json, type Operation, type Question, text } from './answers.ts'
import { issueDate } from './issueDates.ts'
import { articlePictureByPath } from './issueFiles.ts'
import { describeDay, listEditionsAndIssues } from './issueLists.ts'
import { keepFolder } from './keptFolder.ts'
import { eventService, sharedEvent } from './listings/eventService.ts'
import { jobPage } from './listings/jobs.ts'
import { mapTile, staticMap } from './listings/staticMap.ts'
import { menuFile } from './news/menu.ts'
import { newsFile } from './news/newsFiles.ts'
import { optionsEndpoint } from './newsstand/optionsEndpoint.ts'
import { optionPageSite } from './optionspage/optionPage.ts'
import { iconFont } from './ownIndex.ts'
import { advertiserPage, film, filmAddress, gallery, sharedArticle } from './pageExtras.ts'
import { launchPicture } from './paperLook.ts'
import { editions, pageFile } from './printedFiles.ts'
import { registerAtService, sendToAll } from './push/registrations.ts'
import { serviceFile } from './services/servicePages.ts'
import { command, escapeHtml, list, sheet } from './sheet.ts'
import { changeSwitches, entry } from './switches.ts'
import { recorder } from './trackers/recorder.ts'
import { webPages } from './webPages.ts'

/** The second stroke is there because the app puts one between the server's address and this. */
export const OPTIONS_ENDPOINT = '//default_native_optionspage.php'

/**
 * By path; one that ends in "/" answers all that begin with it. The paper's own port has few of them, since the app is
 * served there too; web pages have the second port to themselves.
 */
const PATHS: Record<'paper' | 'pages', Record<string, Operation>> = {
  paper: {
    '/reader.config.json': launchSettings,
    '/default_portrait.svg': launchPicture(1080, 1920),
    '/default_landscape.svg': launchPicture(1920, 1080),
    [OPTIONS_ENDPOINT]: optionsEndpoint,
    '/tidings/': optionPageSite,
    '/editions.json': listEditionsAndIssues,
    '/folivoxvol1/': articlePictureByPath,
    '/eebrowser/': iconFont,
    '/publink.php': sharedArticle,
    '/eeLayout/sample/base/app-rss-index/index.xml': menuFile,
    '/news/': newsFile,
    '/eeLayout/': filesOf(fileURLToPath(new URL('./files/eeLayout', import.meta.url))),
    '/clear-cookies': () => ({ ...text(''), headers: { 'Clear-Site-Data': '"cookies"' } }),
    '/switches/': takeSwitches,
    '/push': sendToAll,
  },
  pages: {
    '/news/': newsFile,
    '/ads/': adFile,
    '/services/': serviceFile,
    '/trackers/': recorder,
    '/events/': eventService,
    '/event/': sharedEvent,
    '/jobs/': jobPage,
    '/maps/api/staticmap': staticMap,
    '/maps/': mapTile,
    '/mas/': registerAtService,
    '/tidings/': optionPageSite,
    '/landing.html': landingPage,
    '/choice.html': choicePage,
    '/publications.html': publicationsPage,
    '/reader.html': webReader,
    '/publink.html': sharedArticle,
    '/advertisement.html': advertiserPage,
    '/gallery/': gallery,
    '/film': filmAddress,
    '/tunnel.mp4': film,
    '/rating.html': () => sheet('Thank you', '<p>This is where readers would rate the app.</p>'),
    '/fonts/': filesOf(
      join(dirname(createRequire(import.meta.url).resolve('pdfjs-dist/package.json')), 'standard_fonts'),
    ),
  },
}

/** Where the second port has the options page's site. */
export const SERVICE_FOLDER = '/tidings'

/** Nothing for a path that belongs to somebody else. */
export function findPage(path: string, port: keyof typeof PATHS): Operation | undefined {
  const [folder = ''] = path.match(/^\/[^/]+\//) ?? []
  return entry(webPages, path) ?? entry(PATHS[port], path) ?? entry(PATHS[port], folder)
}

/** Films play in the app's own browser, which opens no address with a port in it. */
const PAPER_SITE = 'https://paper.ellory.example'

/** What a publisher puts beside the app, and the place of the site's pages. */
function launchSettings({ site, service, origin, pagesOrigin }: Question): Answer {
  // The app takes the first one that fits.
  return json({
    properties: { pSetup: 'sample' },
    adPage: `${site}/ads/slot.html`,
    sites: { [service]: pagesOrigin + SERVICE_FOLDER, [site]: pagesOrigin, [PAPER_SITE]: origin },
  })
}

function filesOf(folder: string): Operation {
  const files = keepFolder(folder)
  return ({ path }) => file(path, files.read(path.replace(/^\/[^/]+\//, '')))
}

/** Words posted to this path and a paper setup's name become that setup's switches for as long as the server runs. */
function takeSwitches({ method, path, body }: Question): Answer {
  if (method !== 'POST') return failure(405, 'Post the switches.')
  changeSwitches(decodeURIComponent(path.slice('/switches/'.length)), body.toString().split(/\s+/))
  return text('')
}

function landingPage(): Answer {
  const [page] = editions[0]?.pages ?? []
  const [story] = page?.articles ?? []
  const id = `${issueDate(0)}-${page?.filename}-${story?.xmlId}`
  return sheet(
    'Good morning',
    `<p>Today's paper is ready.</p>
    <p>On its front page: <a href="publink.html?shareid=${id}">${story?.title}</a></p>
    <p>${command('xc_closeLandingPage', 'Read it')}</p>
    <p>${command('xc_doNotShowLandingPageAnymore', "Don't show this page again", { doNotShow: 'true' })}</p>`,
  )
}

/** Says first whether the choice is to be remembered, then what was chosen. */
function choicePage(): Answer {
  return sheet(
    'What would you like to read?',
    `<label><input type="checkbox" id="remember"> Remember my choice</label>
    <button data-mode="epaper">The printed paper</button> <button data-mode="rss">The news</button>
    <script>
      const post = message => window.ReactNativeWebView.postMessage(JSON.stringify(message))
      for (const button of document.querySelectorAll('[data-mode]')) {
        button.onclick = () => {
          post({ remember: document.querySelector('#remember').checked })
          post({ mode: button.dataset.mode })
        }
      }
    </script>`,
  )
}

const PUBLICATIONS = [
  { pSetup: 'sample', name: 'The Ellory Tidings' },
  { pSetup: 'sample.cdn', name: 'The Ellory Tidings from afar' },
]

/** The app answers by calling the functions that begin with "xcj_". */
function publicationsPage({ origin }: Question): Answer {
  const links = PUBLICATIONS.map(publication => {
    const parameters = { ...publication, machine: origin }
    return [
      command('xc_initPage_setNewspaperAndRead', publication.name, { ...parameters, paperDomain: origin }),
      command('setPublication', 'keep', parameters),
      command('deletePublication', 'remove', parameters),
    ].join(' – ')
  })
  return sheet(
    'Papers',
    `${list(links)}
    <p>${command('getPublicationStored', 'Which ones have I kept?')} <output></output></p>
    <p>${command('closeWindow', 'Close')}</p>
    <script>
      const tell = text => { document.querySelector('output').textContent = text }
      function xcj_getPublicationStoredResults(stored) { tell(JSON.parse(stored).map(({ name }) => name).join(', ') || 'None.') }
      function xcj_setPublication(pSetup) { tell('Kept ' + pSetup) }
      function xcj_deletePublication(pSetup) { tell('Removed ' + pSetup) }
    </script>`,
  )
}

/** The printed paper's first edition as a page of pictures. */
function webReader({ origin }: Question): Answer {
  const pages = editions[0]?.pages.map(({ filename, page }) => {
    const picture = `data:image/jpeg;base64,${pageFile(filename, 'low.jpg')?.toString('base64')}`
    return `<img alt="Page ${escapeHtml(page)}" src="${picture}">`
  })
  const share = { type: 'clipboard', url: origin, subject: "Today's paper", title: "Today's paper" }
  return sheet(
    `The paper of ${describeDay(issueDate(0)).dateLabelAccessibility}`,
    `<p>${command('share', 'Copy the address', share)}</p>${pages?.join('')}`,
  )
}

export const migrationPage: Operation = () =>
  sheet('We have moved', `<p>Your paper has a new home.</p><p>${command('xc_close', 'Go on')}</p>`)

/** The app puts its own icons in the place of pictures that name its actions. */
export const modePage: Operation = ({ query }) => {
  const modes = { read: 'openRead', swipe: 'openSwipe', browse: 'openBrowse' }
  const choices = Object.entries(modes).map(([mode, action]) => {
    const choice = command('setPrefEdi', mode, { key: 'epaperStartMode', value: mode })
    return `<img alt="" width="50" src="action://${action}"> ${choice}${query.get('mode') === mode ? ' (now)' : ''}`
  })
  const close = command('closeOptionPage', 'Open the paper')
  return sheet('How do you like to read?', `${list(choices)}<p>${close}</p>`)
}
