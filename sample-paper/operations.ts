/** Every operation of the app endpoint, by the value of the query key `action`. */
import { advertisements, noticePage } from './ads/notices.ts'
import { json, type Operation } from './answers.ts'
import { applicationArchive, certificateArchive, logicArchive } from './appParts.ts'
import { buttonLayout } from './buttonLayout.ts'
import { consentPage, trackingPage } from './consent/consentPage.ts'
import {
  articlePicture,
  editionArchive,
  pageArchive,
  pagePdf,
  pagePicture,
  pagesArchive,
  tile,
  tilesArchive,
  wholePaper,
} from './issueFiles.ts'
import {
  cdnStatus,
  listEditions,
  listFavourites,
  listIssues,
  pageArticles,
  pageIndex,
  specialSections,
} from './issueLists.ts'
import { jobBoard } from './listings/jobs.ts'
import { newsArchive, newsUpdate } from './news/content.ts'
import { newsMenu } from './news/menu.ts'
import { specialSectionsPage } from './optionspage/specialsPage.ts'
import { videoPage } from './pageExtras.ts'
import { consentVendors, ownFonts, ownTexts } from './paperLook.ts'
import { migrationPage, modePage } from './paperPages.ts'
import { setupChanges, setupText } from './paperSetup.ts'
import { registerForPush, unregisterFromPush } from './push/registrations.ts'
import {
  closestTown,
  findTowns,
  shareArticle,
  storeMetadata,
  takeRunLog,
  takeSessionReport,
  translateArticle,
  translationLanguages,
} from './readerServices.ts'
import { login } from './readers.ts'

/**
 * Ties each action to the function that answers it, while the work itself is done in the imported
 * modules. Entries are found by key, so their order and the headings between them only serve the
 * reader. The keys belong to the requests and must keep their spelling, even where the function is
 * called something else, as with RSSindex and newsMenu. In the short entries, such as login or
 * newsUpdate, one word is both key and function: whoever renames the function has to write the old
 * key out. The options endpoint has a table of its own, where message leads to another function
 * but locale to the same one.
 */
export const operations: Record<string, Operation> = {
  // The app's start
  message: setupText,
  config: setupChanges,
  // Gives an empty object whatever the question holds, unlike config, which goes to setupChanges.
  // It is wrapped in a function because the table holds operations, not finished answers.
  checkconfigupdate: () => json({}),
  login,
  application: applicationArchive,
  certificates: certificateArchive,
  getBundle: logicArchive,
  locale: ownTexts,
  fonts: ownFonts,
  buttons: buttonLayout,
  RSSindex: newsMenu,
  advertisements,
  cmpVendorList: consentVendors,

  // News
  newsArchive,
  newsUpdate,
  jobs: jobBoard,

  // Issues
  issues: listIssues,
  editions: listEditions,
  allEditions: listFavourites,
  cdn: cdnStatus,
  index: pageIndex,
  articles: pageArticles,
  specialsections: specialSections,
  indexspecial: specialSectionsPage,

  // Their files
  adfile: editionArchive,
  zippedpaper: wholePaper,
  base64image: pagePicture,
  zippedimages: pageArchive,
  multizippedimages: pagesArchive,
  hrimage: tile,
  zippedhrimages: tilesArchive,
  loadImage: articlePicture,
  page: pagePdf,

  // Around reading
  translate: translateArticle,
  languages: translationLanguages,
  share: shareArticle,
  utilscities: findTowns,
  utilsclosestcity: closestTown,
  push_registration_service: registerForPush,
  push_deletion_service: unregisterFromPush,
  appstoremetadata: storeMetadata,
  upload_log: takeRunLog,
  uploadSessionReport: takeSessionReport,

  // Pages
  migrate: migrationPage,
  epaperMode: modePage,
  notices: noticePage,
  cmp: consentPage,
  preATTMessage: trackingPage,
  video: videoPage,
}
