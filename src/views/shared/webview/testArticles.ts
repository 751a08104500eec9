/** Documents of the sample paper's articles, put together as the app shows them: whole, and in one line. */
import { inject } from 'vitest'
import edition from '../../../../sample-paper/content/Main/edition.json'
import * as scripts from './articleScripts'

/**
 * Page and issue are each named once, because picture addresses and save or retrieve calls must
 * both carry them.
 */
const PAGE = 'A01_0'
const ISSUE = '20240105'
/** The story on the first page, which goes on in further parts. */
const story = edition.pages[0]?.articles.find(({ html }) => html.includes('<hr/>'))?.html ?? ''

/** Offline nothing answers. */
const pictureAddress = (name: string, isOnline: boolean) =>
  `${isOnline ? inject('paper') : 'http://127.0.0.1:9'}/folivoxvol1/sample/smp/${ISSUE}/${PAGE}.pdf.0/img/${name}`

/** The app keeps the pictures online, and restores them from what it has kept offline. */
export function articleDocument({ isOnline = true, markup = story, more = '' } = {}): string {
  // Counted anew for each document, so the first picture is always picture_1.jpg, whatever was
  // built before.
  let pictures = 0
  const picture = (_all: string, size: string) => {
    const name = `picture_${++pictures}.jpg`
    // This text ends up inside a double-quoted attribute, so its own strings take single quotes.
    // Online it begins with saveImage, offline with retrieveImage, and the attribute is data-save
    // or data-retrieve to match.
    const call = `${isOnline ? 'save' : 'retrieve'}Image(this, 'smp', '${ISSUE}', 'Main', '${PAGE}', '${name}', '7')`
    const src = pictureAddress(name, isOnline)
    return `<p class="imgContainer" onclick="openGallery('${src}')"><img src="${src}"${size} data-${isOnline ? 'save' : 'retrieve'}="${call}" onerror="handleImageError(this)"/></p>`
  }
  // Matches images from an img folder whose width and height directly follow the address. Of `<img
  // src="a/img/b.jpg" width="600" height="400" alt="">` just the two sizes live on, as `size`;
  // other images stay as they are.
  const text = markup.replace(/<img src="\w+\/img\/[^"]+"( width="\d+" height="\d+")[^>]*>/g, picture)
  // Line breaks and tabs go from the scripts too, so each statement, `more` included, needs its
  // semicolon, and a line comment would swallow all that follows. The functions are assigned
  // before saveImages() and movePageJumps() run, and the inner text is posted last.
  return `
    <head><style>body { margin: 0 } img { max-width: 100% }</style></head>
    <body>
      <div id="content" style="font-size:100%" dir="auto"><div id="slideArt">${text}</div></div>
      <script>
        var openGallery = ${scripts.openGallery};
        var showImageOptions = ${scripts.showImageOptions};
        var handleImageError = ${scripts.handleImageError};
        var saveImages = ${scripts.saveImages};
        var saveImage = ${scripts.saveImage};
        var retrieveImage = ${scripts.retrieveImage};
        var replaceImgSrcWithBase64 = ${scripts.replaceImgSrcWithBase64};
        var movePageJumps = ${scripts.movePageJumps};
        var hideAdMarkerText = ${scripts.hideAdMarkerText};
        var showAdMarkerText = ${scripts.showAdMarkerText};
        var showNativeAd = ${scripts.showNativeAd};
        var hideNativeAd = ${scripts.hideNativeAd};
        var scrollpageToContinue = ${scripts.scrollpageToContinue};
        var getHrsPosition = ${scripts.getHrsPosition};
        var art_getJumpId = ${scripts.getJumpId};
        var getLoadedAds = ${scripts.retrieveAdPlaceholders()};
        saveImages();
        movePageJumps();
        ${scripts.addPositionId}
        ${scripts.addLongPressEvent}
        ${more}
        ReactNativeWebView.postMessage(JSON.stringify((${scripts.retrieveInnerText})()));
      </script>
    </body>`.replace(/[\n\t]/g, '')
}
