/** Around all screens: the looks that they share, the layers that lie over them, and what a restart begins with. */
import { type ComponentProps, useEffect } from 'react'
import { app, appNeedsSafeArea } from '../../lib/core/AppValues'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { OptionalPackages } from '../../lib/utils/OptionalPackages'
import { resetDebugOperations } from '../../views/shared/debug/DebugContext'
import { KitRoot } from '../../views/shared/KitRoot'
import { MyBottomSheet } from '../../views/shared/modal/MyBottomSheet'
import { NavigationService } from '../NavigationService'
import { DebugOverlay } from '../splash/DebugOverlay'
import { RootSizedView } from './RootSizedView'
import { velmoraSafeAreaFrame, velmoraSafeAreaInsets } from './SafeArea'

export function RootBase({ children, ...props }: ComponentProps<typeof RootSizedView>) {
  useEffect(() => NavigationService.onRestart(prepareRestart), [])
  const [insets, frame] = [velmoraSafeAreaInsets(), velmoraSafeAreaFrame()]
  useEffect(() => {
    if (insets && frame) DeviceUtils.setSafeArea(insets, frame)
  })

  return (
    <RootSizedView {...props}>
      <KitRoot above={<Overlays />}>{children}</KitRoot>
    </RootSizedView>
  )
}

function prepareRestart(): void {
  MyBottomSheet.hide()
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
