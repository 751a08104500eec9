/** The bar above the articles: where the reader is, and the buttons that the paper has put there. */
import type { ArticleIcon } from '../../../../lib/buttons/models/Icon'
import { getActivePSetup } from '../../../../lib/core/Services'
import { ColorUtils } from '../../../../lib/utils/ColorUtils'
import { Css } from '../../../shared/css/Css'
import { HeaderInfo } from '../../index/HeaderInfo'
import { SubHeaderComponent } from '../../index/SubHeaderComponent'
import type { FolivoxArticleLayoutManager } from '../mode/FolivoxArticleLayoutManager'
import { ArticleButton, ICON_CLASSES, SearchButton } from './ArticleButton'
import { getButtonsInSlot } from './buttonSlots'
import { getHeaderInfoTexts } from './headerTexts'
import { SubHeaderButtons } from './SubHeaderButtons'

/** In points. */
const NARROW_PLACE = 42

/**
 * Takes all it shows from the manager at the time of drawing: props, the paper's layout model and
 * the position in the list. The buttons are sorted into groups first, then spread over one or two
 * rows, and only then drawn.
 */
export function ArticleHeader({ manager }: { manager: FolivoxArticleLayoutManager }) {
  const { model, searchText, accessibilityEnabled, size, renderHr } = manager.props
  const cssClasses = [
    'folivox-article-mode-header',
    ...(searchText ? ['folivox-article-mode-header-search'] : []),
  ]
  const line = model.getHrTop()
  // The style of the header's classes comes first, and the colour of the line on top stands in
  // where it sets no background. The colour for texts and buttons is worked out from the result,
  // so it has to come after this.
  const { backgroundColor = line.getColor() } = Css.getStyleByCssClasses(cssClasses)
  const bgColor = String(backgroundColor)
  const color = ColorUtils.determineTextColor(bgColor)
  const buttons = getButtons(manager)
  const isOneRow = fitInOneRow(buttons, size.width)
  const { left } = buttons
  // In one row the search buttons stand before the others of the right group. If they don't fit,
  // they move to a row of their own below; with an empty `search` that second row isn't drawn at
  // all.
  const [right, search] = isOneRow
    ? [[...buttons.search, ...buttons.right], []]
    : [buttons.right, buttons.search]
  // There may be no information for the position, and then the header has no text.
  const info = manager.getNavigationInfo(manager.list.currentPosition)
  return (
    <SubHeaderComponent
      bgColor={bgColor}
      cssClasses={cssClasses}
      HrComponent={renderHr(line)}
      TextComponent={
        info && (
          <HeaderInfo
            {...getHeaderInfoTexts(info)}
            color={color}
            textSize={model.getLeft().getTextSize()}
            accessibilityEnabled={accessibilityEnabled}
            onChangeEventName="FOLIVOX_ARTICLE_CHANGE"
          />
        )
      }
      ButtonsComponent={
        !accessibilityEnabled && (
          <SubHeaderButtons
            cssButtonClasses={ICON_CLASSES}
            leftButtons={left}
            rightButtons={right}
            width={size.width}
            renderButton={button =>
              isForSearch(button) ? (
                <SearchButton {...{ manager, button, color }} />
              ) : (
                <ArticleButton {...{ manager, button, color }} />
              )
            }
          />
        )
      }
      SubButtonsComponent={
        search.length > 0 && (
          <SubHeaderButtons
            rightButtons={search}
            width={size.width}
            renderButton={button => <SearchButton {...{ manager, button, color }} />}
          />
        )
      }
    />
  )
}

type Buttons = Record<'left' | 'right' | 'search', readonly ArticleIcon[]>

/** The accessibility mode has rows above the text in their place. */
function getButtons({ props }: FolivoxArticleLayoutManager): Buttons {
  const { model, accessibilityEnabled, carModeEnabled, searchText } = props
  // This comes before the car mode, so with both switched on there are no buttons.
  if (accessibilityEnabled) return { left: [], right: [], search: [] }
  // The car mode has its own list, which is taken whole: `isOffered` isn't asked, and the search
  // buttons are left out.
  if (carModeEnabled) return { left: [], right: model.getCarMode().getButtons(), search: [] }
  // The search buttons are looked for among the right ones only. `isOffered` turns them away in
  // both groups, so none is drawn twice, and one that a paper puts on the left doesn't appear.
  const right = model.getRight().getButtons()
  return {
    left: model.getLeft().getButtons().filter(isOffered),
    right: right.filter(isOffered),
    search: searchText === undefined ? [] : right.filter(isForSearch),
  }
}

/** Their places may be a little narrower than usual. */
function fitInOneRow({ left, right, search }: Buttons, width: number): boolean {
  // Counts places, not buttons, as several buttons can share one. With 3 places on the left, 4 on
  // the right and 1 for the search, 8 × 42 = 336 points fit into a width of 360; a ninth place
  // would need 378, and the search gets its own row.
  const places = [left, right, search].reduce((sum, group) => sum + getButtonsInSlot(group).length, 0)
  return places * NARROW_PLACE <= width
}

/**
 * Decides both which group a button belongs to and which component draws it, so the two can't
 * disagree in the shared row.
 */
function isForSearch(button: ArticleIcon): boolean {
  return ['search', 'clearSearch'].includes(button.getAction())
}

/** The paper can do without some of them. */
function isOffered(button: ArticleIcon): boolean {
  const { enableTextToSpeech, enableShare, enablePrint } = getActivePSetup()
  const offers = new Map<string, unknown>([
    ['toggleTextToSpeech', enableTextToSpeech],
    ['share', enableShare],
    ['print', enablePrint],
  ])
  // An action without an entry is offered, and so is one whose setting is missing, since `??`
  // turns undefined and null into true. A setting of false takes the button away.
  return !isForSearch(button) && Boolean(offers.get(button.getAction()) ?? true)
}
