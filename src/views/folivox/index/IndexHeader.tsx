/** The bar above the lists of the index: which issue it is, and the buttons that the paper has put there. */
import type { ReactNode } from 'react'
import type { Header } from '../../../lib/buttons/models/Header'
import type { ArticleIcon } from '../../../lib/buttons/models/Icon'
import { strings } from '../../../lib/core/Services'
import { ColorUtils } from '../../../lib/utils/ColorUtils'
import { CloseFolivox } from '../../shared/buttons/CloseFolivox'
import { SimpleButton } from '../../shared/buttons/SimpleButton'
import { lookOf, sourceOf } from '../article/header/buttonLook'
import { SubHeaderButtons } from '../article/header/SubHeaderButtons'
import { TwoStateButton } from '../article/header/TwoStateButton'
import type { FolivoxIndexLayoutManager } from './FolivoxIndexLayoutManager'
import { HeaderInfo } from './HeaderInfo'
import { SubHeaderComponent } from './SubHeaderComponent'

const ICON_CLASSES = ['folivox-icon', 'folivox-index-header-icon']
const TEXT_SIZE = 20

/**
 * Gets the layout manager itself and reads its props while drawing, so it shows a change only when
 * it is drawn again.
 */
export function IndexHeader({ index }: { index: FolivoxIndexLayoutManager }) {
  const { firstLevelModel, secondLevelModel, renderHr, title, size } = index.props
  const { accessibilityEnabled, carModeEnabled } = index.props
  // Each level has a header model of its own, from which the line, the colors, the text size and
  // the buttons all follow.
  const model = index.isSecondLevel() ? secondLevelModel : firstLevelModel
  const line = model.getHrTop()
  const bgColor = line.getColor()
  // Derived from the background, so that the title and the buttons stay legible on whatever color
  // the paper has chosen.
  const color = ColorUtils.determineTextColor(bgColor)
  // In car mode the title takes its size from the same part of the model as the buttons; otherwise
  // the left part decides, also for a bar with buttons only at the right.
  const titled = carModeEnabled ? model.getCarMode() : model.getLeft()
  // Both are undefined in the accessibility mode, where buttonsOf returns an empty array.
  const [left, right] = buttonsOf(index, model)
  return (
    <SubHeaderComponent
      bgColor={bgColor}
      cssClasses={['folivox-index-header']}
      HrComponent={renderHr(line)}
      TextComponent={
        <HeaderInfo
          leftText={title}
          name={`${strings('btn_index')}, ${title}`}
          color={color}
          textSize={titled.getTextSize() || TEXT_SIZE}
          accessibilityEnabled={accessibilityEnabled}
        />
      }
      ButtonsComponent={
        <SubHeaderButtons
          cssButtonClasses={ICON_CLASSES}
          width={size.width}
          leftButtons={left}
          rightButtons={right}
          renderButton={button => <IndexButton {...{ index, button, color }} />}
        />
      }
    />
  )
}

/** At the left and at the right. In the accessibility mode, the lists begin with what the buttons do. */
function buttonsOf({ props }: FolivoxIndexLayoutManager, model: Header): ArticleIcon[][] {
  // Asked first, so car mode keeps its buttons even when the accessibility mode is on as well.
  // They all go to the right.
  if (props.carModeEnabled) return [[], model.getCarMode().getButtons()]
  return props.accessibilityEnabled ? [] : [model.getLeft().getButtons(), model.getRight().getButtons()]
}

type IndexButtonProps = { index: FolivoxIndexLayoutManager; button: ArticleIcon; color?: string }

/** The paper's layout may name buttons that the index doesn't have. */
function IndexButton({ index, button, color }: IndexButtonProps): ReactNode {
  const action = button.getAction()
  const look = lookOf(button, ICON_CLASSES, color)
  const { onClose, onCloseAccessibility, onCloseCarMode, fullscreen } = index.props
  // The action is named after the article, but in this bar it closes the index.
  if (action === 'closeArticle') {
    // Papers that bring a picture for it get the app's own all the same.
    return (
      <CloseFolivox {...look} source={look.library ? look.source : undefined} onPress={() => onClose?.()} />
    )
  }
  if (action === 'toggleFullScreen') {
    return (
      <TwoStateButton
        {...look}
        active={fullscreen}
        activeSource={sourceOf(button.getActiveIcon())}
        onPress={index.toggleFullscreen}
      />
    )
  }
  // Built anew at each draw, so it holds the current handlers. The two closing ones are optional
  // props and are wrapped, which makes a press without a handler do nothing. The methods of the
  // index are handed over without their object, so they must stay bound to it.
  const presses = new Map<string, () => unknown>([
    ['closeAccessibility', () => onCloseAccessibility?.()],
    ['closeCarMode', () => onCloseCarMode?.()],
    ['goBack', index.goToPreviousSection],
    ['goUp', index.onSwipeDown],
    ['goNext', index.goToNextSection],
  ])
  const press = presses.get(action)
  // An action that is none of the above finds no press, and the button is left out without an
  // error. A new action needs an entry in the map or a branch of its own.
  return press && <SimpleButton {...look} onPress={press} />
}
