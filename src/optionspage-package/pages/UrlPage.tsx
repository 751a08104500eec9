/** A web page as a screen of the newsstand. It loads anew each time the reader comes to it. */
import { useIsFocused } from '@react-navigation/native'
import { useState } from 'react'
import { LiveConfig } from '../settings/LiveConfig'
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
  const uri = useOpenedPage(url, isFocused)
  if (!url || !isFocused) return null
  return uri ? (
    <VmWebView source={{ uri }} style={FILLING} canUseCustomComponent={canUseCustomComponent} />
  ) : (
    <OfflineNotice />
  )
}

/** Once open, the page stays while its address changes, and when the network goes: the reader may be typing there. */
function useOpenedPage(url: string, isFocused: boolean): string | undefined {
  const [opened, setOpened] = useState<{ uri: string; visit: number }>()
  const visit = LiveConfig.getVisit()
  const isOpen = opened?.visit === visit
  if (isFocused && !isOpen && Network.isOnline()) setOpened({ uri: url, visit })
  if (!isFocused && opened) setOpened(undefined)
  return isOpen ? opened?.uri : undefined
}
