/** A page of an outside service: its links stay in it. */
import { View } from 'react-native'
import { Css } from '../../shared/css/Css'
import { tellScreen } from '../../shared/screen/tellScreen'
import { BaseWebView } from '../../shared/webview/BaseWebView'

export function ListingWebPage({ url = '', color }: { url?: string; color: string }) {
  Css.use()
  return (
    <View style={{ flex: 1, backgroundColor: Css.getDefaultBackgroundColor() }}>
      <BaseWebView source={{ uri: url }} progressColor={color} browser onTitle={tellScreen} />
    </View>
  )
}
