/*
 * Draws the logo in the header, from an element, a component or an address given by the host, or
 * else from the paper's settings. The content is chosen first and then put in a box that is a
 * button only if there is something to do on a press. Box and content are independent, so any kind
 * of logo can be pressed.
 */
import { type ComponentType, isValidElement, type ReactElement } from 'react'
import { StyleSheet, View } from 'react-native'
import { VelmoraButton } from '../../../views/shared/buttons/VelmoraButton'
import { Css } from '../../../views/shared/css/Css'
import type { ScreenProps } from '../../container/ContainerProps'
import { VmImageIcon } from '../../icons/VmImageIcon'
import { LiveConfig } from '../../settings/LiveConfig'
import { HEADER_HEIGHT } from '../../style/commonStyles'

type LogoProps = {
  backgroundColor?: string
  /** The paper's own logo unless given. */
  Component?: ScreenProps['LogoComponent']
  onLogoPress?: () => void
}

/**
 * Without a handler the box is a plain view that takes no touches, so they reach what lies behind
 * it.
 */
export function Logo({ backgroundColor, Component, onLogoPress }: LogoProps) {
  // Shared by both kinds of box, so the logo doesn't move when a handler is added.
  const style = [styles.box, { backgroundColor }]
  const logo = <Css classes={['opt-logo']}>{contentOf(Component)}</Css>
  return (
    <Css classes={['opt-logo-parent']}>
      {typeof onLogoPress === 'function' ? (
        <VelmoraButton style={style} onPress={() => onLogoPress()}>
          {logo}
        </VelmoraButton>
      ) : (
        <View style={style} pointerEvents="none">
          {logo}
        </View>
      )}
    </Css>
  )
}

/**
 * The order of the tests matters. An element is an object too, so it must be caught before the
 * second test, which would take it for a component and try to render it as one.
 */
function contentOf(Component: LogoProps['Component']): ReactElement<{ style?: unknown }> {
  // Comes back untouched: a ready element keeps its own size, whereas a component is handed the
  // logo style.
  if (isValidElement<{ style?: unknown }>(Component)) return Component
  if (Component && typeof Component !== 'string') {
    const Drawn = Component as ComponentType<{ style: unknown }>
    return <Drawn style={styles.logo} />
  }
  // A string is taken as the address of an image; with nothing given the paper's logoUrl steps in.
  const uri = typeof Component === 'string' ? Component : LiveConfig.getPSetup().logoUrl
  return <VmImageIcon source={{ uri }} style={styles.logo} resizeMode="contain" />
}

const styles = StyleSheet.create({
  box: {
    flex: 1,
    height: HEADER_HEIGHT,
    paddingHorizontal: 10,
    justifyContent: 'center',
    alignItems: 'flex-start',
  },
  logo: { width: '100%', height: '100%', resizeMode: 'contain' },
})
