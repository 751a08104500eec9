/** A bar with a short text, at most one thing to do, and a control that closes it. Once closed it is not shown again. */
import { type ComponentProps, type ReactNode, useState } from 'react'
import {
  LayoutAnimation,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native'
import type { HintConfig } from '../../../lib/core/HintKeys'
import { getUserSettings, strings } from '../../../lib/core/Services'
import { Type } from '../../../lib/style/fonts'
import { ColorUtils } from '../../../lib/utils/ColorUtils'
import { colors } from '../../../lib/utils/colors'
import { VelmoraButton } from '../buttons/VelmoraButton'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { ImageIconChooser } from '../icon/ImageIconChooser'
import { VelmoraIcon, VelmoraIconType } from '../icon/VelmoraIcon'
import { ProgressCountDown } from './ProgressCountDown'

export type HintProps = {
  /**
   * Without one, or with one whose `hint` is empty, nothing is rendered.
   */
  config?: HintConfig
  /** At the start only. */
  visible?: boolean
  style?: StyleProp<ViewStyle>
  /** Of an icon before the text. */
  iconProps?: ComponentProps<typeof ImageIconChooser>
  /** In place of text and action. */
  MainComponent?: ReactNode
  /** In place of the cross or the countdown. */
  IconComponent?: ReactNode
  actionStyle?: StyleProp<TextStyle>
  /** After the hint has closed. */
  onActionPress?(): void
  /**
   * Called at every closing: by the control, by the end of the countdown and by the action.
   */
  onHide?(): void
}

/**
 * A paper's `hint-parent` class comes before the built-in colour, and `||` lets an empty value
 * fall back too. `textColor` measures against the same result, so a paper that changes the bar's
 * colour also changes the choice of the text's.
 */
export function getHintBackgroundColor(): string {
  return (
    (Css.getStyleObjByCssClasses(['hint-parent']).backgroundColor as string) || colors.hintBackgroundColor
  )
}

/** A hint without a text has nothing to say, and most have had their say once they were closed. */
export function isHintDue(config?: HintConfig): config is HintConfig {
  // An empty text ends the test before the settings are asked, and `showAlways` passes over them.
  // As a type guard it lets `Hint` use `config.key` without further checks.
  return !!config?.hint && (!!config.showAlways || !getUserSettings().isHintShown(config.key))
}

export function Hint({ config, visible = true, onHide, onActionPress, ...props }: HintProps) {
  // This and the state stand before the early return, because React needs the same hooks in the
  // same order at each render.
  Css.use()
  const [isVisible, setVisible] = useState(visible)
  // Both tests are needed. A hint with `showAlways` stays due after it was closed, so only the
  // state takes it away; for the others the stored key also keeps it away when the component is
  // mounted anew.
  if (!isVisible || !isHintDue(config)) return null

  const color = textColor()
  // Stores the key first, so the hint counts as shown by the time `onHide` runs. The state takes
  // effect with the next render, so the bar may still be on the screen at that moment.
  const close = () => {
    getUserSettings().setShowedHint(config.key)
    setVisible(false)
    onHide?.()
  }
  const closeSlowly = () => {
    // Has to precede `close`, since `LayoutAnimation` applies to the next change of layout, which
    // is the one that `close` causes.
    LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut)
    close()
  }
  // Closes without asking for an animation, and the order means that `onHide` runs before
  // `onActionPress`. It belongs to `Message`, so a `MainComponent` has to bring its own way to
  // act.
  const act = () => {
    close()
    onActionPress?.()
  }
  return (
    <View style={[styles.hint, props.style]}>
      <Css classes={['hint-parent']}>
        <View style={styles.bar}>
          {props.iconProps && <LeadingIcon color={color} iconProps={props.iconProps} />}
          <Css classes={['hint-main-element-parent']}>
            {/* Not the numbers beside it, which change all the time. */}
            <View role="alert" style={styles.main}>
              {props.MainComponent ?? (
                <Message config={config} color={color} actionStyle={props.actionStyle} onActionPress={act} />
              )}
            </View>
          </Css>
          <Css classes={['hint-right-parent']}>
            <VelmoraButton aria-label={strings('btn_close')} style={styles.right} onPress={closeSlowly}>
              <View style={styles.reach} />
              {props.IconComponent ?? <CloseIcon config={config} color={color} onEnd={closeSlowly} />}
            </VelmoraButton>
          </Css>
        </View>
      </Css>
    </View>
  )
}

/** The theme's own, unless it can't be read on the hint's colour. */
function textColor(): string | undefined {
  const [text, background] = [Css.getDefaultForegroundColor(), getHintBackgroundColor()]
  // Readable means that one of the two is clear and the other is not. Two clear colours give true
  // !== true, which is false, so the text colour is worked out from the background.
  const isReadable = ColorUtils.isClearColor(text) !== ColorUtils.isClearColor(background)
  return isReadable ? text : ColorUtils.determineTextColor(background)
}

type PartProps = { config: HintConfig; color?: string }

/**
 * `iconProps` are spread last, so a `style` among them replaces the default one as a whole, the
 * size of 20 and the colour included.
 */
function LeadingIcon({ color, iconProps }: { color?: string } & Pick<HintProps, 'iconProps'>) {
  return (
    <Css classes={['hint-icon-parent']}>
      <View style={styles.iconParent}>
        <Css classes={['hint-icon']}>
          <ImageIconChooser style={{ fontSize: 20, color }} {...iconProps} />
        </Css>
      </View>
    </Css>
  )
}

/**
 * The action appears only where `hintAction` has a text. Its `actionStyle` comes after the colour
 * and can therefore override it.
 */
function Message({
  config: { hint, hintAction },
  color,
  actionStyle,
  onActionPress,
}: PartProps & Pick<HintProps, 'actionStyle' | 'onActionPress'>) {
  return (
    <>
      <Css classes={['hint-main-element-text']}>
        <FontText style={[styles.text, { color }]}>{hint}</FontText>
      </Css>
      {hintAction && (
        <VelmoraButton onPress={onActionPress}>
          <Css classes={['hint-main-element-action']}>
            <FontText type={Type.bold} style={[styles.text, { color }, actionStyle]}>
              {hintAction}
            </FontText>
          </Css>
        </VelmoraButton>
      )}
    </>
  )
}

/**
 * A time of 0 or less, or none at all, gives the cross; a positive one gives the countdown, whose
 * end closes the hint. Both stand inside the same button, so a press can close it earlier. An
 * `IconComponent` takes the place of all this, and then no countdown runs.
 */
function CloseIcon({ config: { autoHideTime = 0 }, color, onEnd }: PartProps & { onEnd(): void }) {
  if (autoHideTime <= 0) {
    return (
      <Css classes={['hint-close-icon']}>
        <VelmoraIcon
          type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
          name="close"
          style={[styles.closeIcon, { color }]}
        />
      </Css>
    )
  }
  // Read as a plain object because the countdown takes its measures as single properties and not
  // as a style. The casts check nothing: what a paper leaves out arrives as `undefined`, and only
  // the colour has a fallback here.
  const ring = Css.getStyleObjByCssClasses(['hint-close-progress'])
  return (
    <ProgressCountDown
      viewSize={ring.width as number}
      progressWidth={ring.borderWidth}
      progressRadius={ring.borderRadius as number}
      progressColor={(ring.color as string) ?? color}
      progressTextStyle={Css.getStyleObjByCssClasses(['hint-close-progress-text'])}
      progressDuration={autoHideTime}
      onProgressFinish={onEnd}
    />
  )
}

/**
 * The control is 40 wide and `reach` adds 15 on each side, so presses count over 40 + 2 * 15 = 70.
 * The 15 equals the bar's padding, which takes the area to the bar's end edge; change the two
 * together.
 */
const styles = StyleSheet.create({
  hint: {
    zIndex: 1000,
    shadowColor: colors.black,
    shadowOpacity: 0.5,
    shadowRadius: 0.5,
    shadowOffset: { width: 0, height: 1 },
  },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 50,
    padding: 15,
    backgroundColor: colors.hintBackgroundColor,
  },
  iconParent: { width: 40, height: 40, marginEnd: 15, alignItems: 'center', justifyContent: 'center' },
  main: { flex: 1, justifyContent: 'center', paddingEnd: 15 },
  text: { fontSize: 16 },
  right: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center' },
  /** Takes presses somewhat beyond the control's edges. */
  reach: { position: 'absolute', top: -15, right: -15, bottom: -15, left: -15 },
  closeIcon: { position: 'absolute', fontSize: 20 },
})
