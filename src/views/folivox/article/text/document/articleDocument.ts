/** The web document in which an article is read. */
import type { Document } from 'domhandler'
import { getFontsConfig } from '../../../../../lib/config/FontsManager'
import { MERGE_ARTICLES_TYPES } from '../../../../../lib/config/paperSetupConstants'
import { getActivePSetup } from '../../../../../lib/core/Services'
import * as scripts from '../../../../shared/webview/articleScripts'
import { familyOf } from '../../../../shared/webview/documentParts'
import { jQueryBase64 } from '../../../../shared/webview/libraries'
import { callInPage, functionText, run } from '../../../../shared/webview/pageScripts'
import { columnizerScript } from '../page/columnScript'
import type { ArticleCss, ArticleDocumentOptions } from './ArticleDocumentOptions'
import { wrapParts } from './columns'
import { applyDesktopLayout } from './desktopLayout'
import { define, documentMarkup, libraryFile, script, scriptFile } from './documentMarkup'
import { markHits } from './searchHits'
import { DEFAULT_CSS } from './stylesheet'

/** The column setting with which a story always opens at its beginning. */
const FROM_THE_BEGINNING = 2

/** Of what the reader sees of the article at once. */
const HIGHEST_PICTURE = 0.4

/** Longer lines tire: readers lose the next one. */
const LINE_WIDTH =
  ':is(#slideArt:not(:has(> .column)), .column:not([data-length])) { max-width: 34em; margin: 0 auto; }'

/** Posts and galleries turn their pictures. With a pixel of room around them `tellFrameScrolls` learns when that moves the reader. */
const FRAMES = `
  :where(:has(> iframe:only-child)) { overflow: hidden; scroll-padding-bottom: 100%; }
  :where(iframe:only-child) { vertical-align: bottom; translate: 0 1px; }`

const BLACK_TEXT = 'p { color: black !important; }'

const when = (condition: unknown, text: string) => (condition ? text : '')

export function manipulateArticleContent(
  story: Document,
  css: ArticleCss,
  options: ArticleDocumentOptions,
  /** The place of the viewed article in its story. */
  articleIndexInChain = 0,
  /** The block of extras at which the extras panel begins. */
  artAddIndex = -1,
): string {
  const { enableColumnizer, enableDesktopLayout, ignoreTheme } = options
  if (enableDesktopLayout) applyDesktopLayout(story, options)
  const canHaveColumns = enableColumnizer !== undefined
  if (canHaveColumns)
    wrapParts(story, options.mergeArticles === MERGE_ARTICLES_TYPES.MERGED, enableColumnizer)
  markHits(story, options.searchText)
  const styles = ignoreTheme ? { ...css, defaultCss: stylesWithoutTheme() } : css
  return documentMarkup(styles, options, {
    text: story,
    styles:
      pictureStyles(options.containerHeight) +
      FRAMES +
      when(canHaveColumns, COLUMN_STYLES) +
      when(!enableDesktopLayout, LINE_WIDTH) +
      when(options.allBlack, BLACK_TEXT),
    libraries: libraryFile(jQueryBase64),
    scripts: [
      script(scripts.makeLegible()),
      define(
        { artAddTopPosition: scripts.artAddTopPosition(artAddIndex) },
        "window.addEventListener('load', () => document.fonts.ready.then(artAddTopPosition));",
      ),
      define({ art_getJumpId: scripts.getJumpId }),
      define({ getLoadedAds: scripts.retrieveAdPlaceholders() }),
      define({
        hideAdMarkerText: scripts.hideAdMarkerText,
        showAdMarkerText: scripts.showAdMarkerText,
        showNativeAd: scripts.showNativeAd,
        hideNativeAd: scripts.hideNativeAd,
      }),
      script(run(functionText('tellFrameScrolls'))),
      script(when(options.keepArticlePositionOnRotation, scripts.addPositionId) + scripts.watchPlace),
      // The text is read aloud: its order and its lines are those of the story, however it is laid out.
      script(`hideAdMarkerText(); ${postInnerText} showAdMarkerText();`),
      define({
        openGallery: scripts.openGallery,
        showImageOptions: scripts.showImageOptions,
        handleImageError: scripts.handleImageError,
      }),
      define(
        {
          saveImages: scripts.saveImages,
          saveImage: scripts.saveImage,
          retrieveImage: scripts.retrieveImage,
          replaceImgSrcWithBase64: scripts.replaceImgSrcWithBase64,
          movePageJumps: scripts.movePageJumps,
        },
        `saveImages(); ${when(!canHaveColumns, 'movePageJumps();')}`,
      ),
      when(options.enableArticleImageReposition && !enableDesktopLayout, movingPictures(options)),
      define({ scrollpageToContinue: scripts.scrollpageToContinue }),
      define({ getHrsPosition: scripts.getHrsPosition }),
      when(canHaveColumns, inColumns(options, articleIndexInChain)),
      script(scripts.addLongPressEvent),
    ],
  })
}

const postInnerText = `ReactNativeWebView.postMessage(JSON.stringify((${scripts.retrieveInnerText})()));`

function stylesWithoutTheme(): string {
  const { fontRegular, fontBold } = getFontsConfig()
  const [regular = 'sans-serif', bold = 'sans-serif'] = [fontRegular, fontBold].map(
    font => font && familyOf(font),
  )
  return DEFAULT_CSS(regular, bold, getActivePSetup().enableArticleTextSelection, true)
}

/** Where there can be columns, their script moves the pictures once a text fills only one. */
function movingPictures({ containerHeight = 0, enableColumnizer }: ArticleDocumentOptions): string {
  const now = `moveImages(); ${callInPage('getLoadedAds')}`
  return define(
    { moveImages: scripts.moveImages(containerHeight) },
    when(enableColumnizer === undefined, now),
  )
}

function inColumns({ columnView }: ArticleDocumentOptions, index: number): string {
  const part = columnView === FROM_THE_BEGINNING ? 0 : index
  return scriptFile(columnizerScript) + script(`setColumnizer(${part});`)
}

/** Pictures stand alone in the middle, and no higher than leaves a headline and some lines in sight. */
const pictureStyles = (height = 0) => `
  ${when(height > 0, `:root { --view-height: ${height}px; }`)}
  #slideArt > p.imgContainer:not(:has(.imgInline)), #slideArt > * > p.imgContainer:not(:has(.imgInline)) {
    display: block; text-align: center;
  }
  #slideArt p.imgContainer + .paragraph { text-align: center; }
  ${when(height > 0, `#slideArt p.imgContainer img { max-height: calc(var(--view-height) * ${HIGHEST_PICTURE}); object-fit: contain; }`)}`

/** In pixels, on both sides of a text together. */
const MARGINS = 32

const COLUMN_STYLES = `
  ${scripts.columnCounts(MARGINS)} ${scripts.WHOLE_PARTS}
  .article_body { position: relative; clear: both; }
  .column[data-length="long"] { column-count: var(--columns, 1); column-gap: 14px; }
  .column[data-length="short"] { max-width: calc(100% / var(--columns, 1)); }
  .column .abody { overflow: visible; }
  .column :is(.imgContainer, .imgArt, .native_ad_container, [id^="articleAds"], .pageJump) { break-inside: avoid; }
  .column :is([class*="title"], .byline), .column .imgContainer:has(+ .paragraph) { break-after: avoid; }
  .column .imgContainer img { max-height: 31em; object-fit: contain; }
  .column > :is(:first-child, .overColumns + :not(.overColumns)) { margin-top: 0 !important; }
  .inRows { column-height: var(--row-height); column-wrap: wrap; row-gap: 50px; }
  .extrasOnTop #scrollMergeADD > .hr:last-child { display: none; }
  .extrasPlace { display: block; break-before: column; break-inside: avoid; }
  .extrasPlace, .extrasOnTop { margin-bottom: 10px; }
  .extrasOnTop { display: flow-root; padding-bottom: 10px; border-bottom: 1px solid; }`
