/** The place of a page of the paper over the reader: the whole screen, or a window where the paper wants one. */
import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { getActivePSetup } from '../../lib/core/Services'
import { colors } from '../../lib/utils/colors'
import { Css } from '../shared/css/Css'
import { OwnStep } from './OwnStep'

type PageFrameProps = {
  children: ReactNode
  classes?: readonly string[]
  forceFullscreen?: boolean
  /** The page is there without being shown. */
  hidden?: boolean
  /** Around a window. */
  backgroundColor?: string
  style?: StyleProp<ViewStyle>
}

export function PageFrame(props: PageFrameProps) {
  const { children, classes = [], forceFullscreen, hidden, style } = props
  const { backgroundColor = colors.modalBackground } = props
  const { optionspageConfig } = getActivePSetup()
  const isWindow = !hidden && !forceFullscreen && optionspageConfig?.isModal()
  const place = isWindow ? [styles.above, optionspageConfig?.getCoordinates()] : StyleSheet.absoluteFill
  // The two differ only in their look: a page must not load anew when its window fills the screen.
  return (
    <Css classes={isWindow ? ['optionspage-modal-container'] : []}>
      <View
        style={[
          hidden ? styles.hidden : StyleSheet.absoluteFill,
          isWindow && [styles.above, { backgroundColor }],
        ]}
      >
        <Css classes={['optionspage', ...classes]}>
          <View style={[styles.page, place, style]}>{children}</View>
        </Css>
        {!hidden && <OwnStep />}
      </View>
    </Css>
  )
}

const styles = StyleSheet.create({
  page: { backgroundColor: colors.white, overflow: 'hidden' },
  above: { position: 'absolute', zIndex: 1000 },
  hidden: { position: 'absolute', width: 0, height: 0, overflow: 'hidden' },
})
