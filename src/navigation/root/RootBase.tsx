/** Around all screens: the looks that they share, the layers that lie over them, and what a restart begins with. */
import { type ComponentProps, type ReactNode, useEffect } from 'react'
import { app, appNeedsSafeArea } from '../../lib/core/AppValues'
import { resetDebugOperations } from '../../lib/core/debugOperations'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { OptionalPackages } from '../../lib/utils/OptionalPackages'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { KitRoot } from '../../views/shared/KitRoot'
import { velmoraSafeAreaFrame, velmoraSafeAreaInsets } from '../../views/shared/screen/SafeArea'
import { DebugOverlay } from '../splash/DebugOverlay'
import { RootSizedView } from './RootSizedView'
import { Notices } from './rootAdViews'

export function RootBase({ children, ...props }: ComponentProps<typeof RootSizedView>) {
  useEffect(() => NavigationService.onRestart(prepareRestart), [])
  const [insets, frame] = [velmoraSafeAreaInsets(), velmoraSafeAreaFrame()]
  useEffect(() => {
    // On Android the layout tells of a turn, a moment later: with the frame all would be drawn twice.
    if (insets && frame) DeviceUtils.setSafeArea(insets, PlatformUtils.isIOS() ? frame : undefined)
  })

  return (
    <RootSizedView {...props}>
      <KitRoot above={<Overlays />}>
        <OsanoPlace>{children}</OsanoPlace>
        <Notices />
      </KitRoot>
    </RootSizedView>
  )
}

/** The consent service Osano has its page around the app's content. */
function OsanoPlace({ children }: { children?: ReactNode }) {
  const { Container } = OptionalPackages.getOsano()
  const openPage = (url: string) => NavigationService.main.navigate('WebScreen', { url })
  return Container ? <Container onLoadUrl={openPage}>{children}</Container> : children
}

function prepareRestart(): void {
  app.startupTime = Date.now()
  resetDebugOperations()
}

function Overlays() {
  const { Container: ConsentPage } = OptionalPackages.getIubenda()
  return (
    <>
      {ConsentPage && <ConsentPage considerSafeArea={appNeedsSafeArea()} />}
      <DebugOverlay defaultOperations={app.debugOperations} />
    </>
  )
}
