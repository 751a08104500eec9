/** Settles what the device is before any of the app's own code runs, then starts the app. */
import { bundle } from './host/bundle/Bundle.ts'
import { startFetchedLogic } from './host/bundle/fetchedLogic.ts'
import { loadDeviceFacts } from './host/device/deviceFacts.ts'
import { fileWorker } from './host/files/fileWorkerClient.ts'
import { appPage } from './host/launch/appPage.ts'
import { launchSettings, loadLaunchSettings } from './host/launch/LaunchSettings.ts'
import { mayTakeOver, takeOverFromOtherWindows } from './host/lifecycle/soleWindow.ts'
import { makeWayForNewBuild } from './host/offline/newBuild.ts'
import { offline } from './host/offline/Offline.ts'
import { startSqlite } from './host/sqlite/sqliteWorkerClient.ts'
import { closeFloodingWindows } from './host/webview/openedWindows.ts'

// Whoever has opened the app, such as an advertisement, could lead it on to another paper.
window.opener = null

/** The reader wants the paper of another server that the link names. */
let isLinkAgreed = false

/** All that the page itself names. */
const scriptsHaveCome = new Promise(resolve => document.addEventListener('DOMContentLoaded', resolve))

async function start() {
  // Whoever frames the app within one of its own texts or pages isn't the reader.
  if (location.ancestorOrigins?.contains(location.origin)) return
  if (!isSecureContext) {
    console.error(
      'The app needs https: over plain http, other than on localhost, browsers keep nothing for it.',
    )
    return
  }
  // Before anything is awaited: the worker tells of it only once.
  makeWayForNewBuild()
  // Under any other address it was opened by a link.
  if (location.pathname !== '/' && !(await mayTakeOver(questionAboutLink))) return
  takeOverFromOtherWindows()
  closeFloodingWindows()
  appPage.askSecurely()
  appPage.keepScale()
  // The workers get ready while the browser still reads the app's own script.
  fileWorker()
  // At a first visit that needs the line for itself: nothing is asked of the paper before it has come.
  const isKept = navigator.serviceWorker?.controller != null
  Promise.resolve(isKept || scriptsHaveCome)
    .then(startSqlite)
    .catch(console.error)
  import('./host/react-native/drawing.ts').catch(console.error)
  const offlineApp = offline.start()
  const [logic] = await Promise.all([bundle.chosenLogic(), loadLaunchSettings(), loadDeviceFacts()])
  // A fetched logic doesn't know what has begun here.
  if (logic.path) await offlineApp
  if (launchSettings.system === 'ios') await bundle.fillMainBundle().catch(console.warn)
  const root = document.getElementById('root') as HTMLElement
  const properties: Record<string, unknown> = { ...launchSettings.properties, isLinkAgreed }
  appPage.setName(String(properties.appName))
  if (await startFetchedLogic(logic, root, properties, packagedLogic)) return
  const { startApp } = await packagedLogic()
  startApp(root, properties)
}

const packagedLogic = () => import('./App.tsx')

/** Asked here, he isn't asked again. */
async function questionAboutLink() {
  const question = await (await packagedLogic()).linkQuestion()
  isLinkAgreed = question !== undefined
  return question
}

start()
