/** The end of the road for an app that the paper's server refuses. */
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { app } from '../../lib/core/AppValues'
import { Css } from '../../views/shared/css/Css'
import { FontText } from '../../views/shared/css/FontText'
import { VelmoraIcon, VelmoraIconType } from '../../views/shared/icon/VelmoraIcon'
import { NavigationBaseScreen } from './NavigationBaseScreen'

export class UnauthorizedScreen extends NavigationBaseScreen {
  override render(): ReactNode {
    return <Refusal />
  }
}

function Refusal() {
  Css.use()
  const color = Css.getDefaultForegroundColor()
  return (
    <View style={[styles.page, { backgroundColor: Css.getDefaultBackgroundColor() }]}>
      <VelmoraIcon
        type={VelmoraIconType.FONT_AWESOME}
        name="exclamation-triangle"
        style={{ fontSize: 30, color }}
      />
      <FontText style={{ color }}>401 UNAUTHORIZED</FontText>
      <FontText style={{ color }}>{app.apiKey ? 'Invalid API key' : 'Missing API key'}</FontText>
    </View>
  )
}

const styles = StyleSheet.create({ page: { flex: 1, alignItems: 'center', justifyContent: 'center' } })
