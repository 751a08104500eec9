/** A web page as a screen of the newsstand. It loads anew each time the reader comes to it. */
import { useIsFocused } from '@react-navigation/native'
import { Network } from '../utils/Network'
import { OfflineNotice } from './OfflineNotice'
import { VmWebView } from './VmWebView'

type UrlPageProps = {
  url: string
  /** The host's own web view may show it. */
  canUseCustomComponent?: boolean
}

/** The host's web view gives itself a height: a share of the room would leave it none. */
const FILLING = { width: '100%', height: '100%' } as const

export function UrlPage({ url, canUseCustomComponent }: UrlPageProps) {
  const isFocused = useIsFocused()
  if (!url || !isFocused) return null
  if (!Network.isOnline()) return <OfflineNotice />
  return <VmWebView source={{ uri: url }} style={FILLING} canUseCustomComponent={canUseCustomComponent} />
}
