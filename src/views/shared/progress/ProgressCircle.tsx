/** Shows a wait in any of its forms, with a text beside it if wanted. What loads drives it by reference. */
import { PureComponent } from 'react'
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native'
import { app } from '../../../lib/core/AppValues'
import { strings } from '../../../lib/core/Services'
import type { ClassList } from '../../../lib/style/Look'
import { colors } from '../../../lib/utils/colors'
import { getAccentColor } from '../css/accentColor'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { type IndicatorProps, ProgressIndicator } from './ProgressIndicator'

type ProgressCircleProps = IndicatorProps & {
  showText?: boolean
  /** The usual one unless given. */
  text?: string
  /** Of the box around indicator and text. */
  parentStyle?: StyleProp<ViewStyle>
  /** Of the box around the indicator. */
  spinnerStyle?: StyleProp<ViewStyle>
  spinnerColor?: string
  textStyle?: StyleProp<TextStyle>
  /** At the start only. */
  hidden?: boolean
  /** Their colour wins over `spinnerColor`, except in the text. */
  cssClasses?: ClassList
  cssTextClasses?: ClassList
}

type State = { progress: number; hidden: boolean; retryText: string }

export class ProgressCircle extends PureComponent<ProgressCircleProps, State> {
  override state = {
    progress: this.props.startProgress ?? 0,
    hidden: this.props.hidden ?? false,
    retryText: '',
  }

  /** From 0 to 1. */
  updateProgress(progress: number): void {
    this.setState({ progress })
  }

  /** Stands after the text, until it is empty again. */
  updateRetryText(retryText: string): void {
    this.setState({ retryText })
  }

  show(): void {
    this.setState({ hidden: false })
  }

  hide(): void {
    this.setState({ hidden: true })
  }

  override render() {
    return this.state.hidden ? null : <Progress {...this.props} {...this.state} />
  }
}

function Progress({
  showText,
  text = strings('loading'),
  retryText,
  parentStyle,
  spinnerStyle,
  spinnerColor = getAccentColor(app.loadingColor),
  textStyle,
  cssClasses = [],
  cssTextClasses,
  ...indicator
}: ProgressCircleProps & State) {
  Css.use()
  const { color = spinnerColor } = Css.getStyleObjByCssClasses(['spinner', ...cssClasses])
  const shown = { ...indicator, color: color as string }
  if (!showText || !text) return <ProgressIndicator {...shown} style={[styles.spinner, spinnerStyle]} />
  // Screen readers hear the text from the indicator.
  return (
    <View style={[styles.container, parentStyle]}>
      <ProgressIndicator {...shown} label={text} style={spinnerStyle} />
      <View>
        {[text, retryText].filter(Boolean).map(line => (
          <Css key={line} classes={cssTextClasses}>
            <FontText aria-hidden={line === text} style={[styles.text, { color: spinnerColor }, textStyle]}>
              {line}
            </FontText>
          </Css>
        ))}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  container: {
    position: 'absolute',
    zIndex: 2,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    alignSelf: 'center',
  },
  spinner: { flex: 1 },
  text: {
    paddingStart: 10,
    textShadowColor: colors.grey300,
    textShadowOffset: { width: -0.5, height: 0.5 },
    textShadowRadius: 1,
  },
})
