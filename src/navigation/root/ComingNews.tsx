import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { hasStartedOnPrintedEdition, openPrintedEdition } from '../../lib/navigation/sides'
import { Css } from '../../views/shared/css/Css'
import { ActionBar } from '../../views/shared/header/ActionBar'
import { CommonHeader } from '../../views/shared/header/CommonHeader'
import { useBackToClose } from '../../views/shared/useBackToClose'

/** In the place of the news until their screens have come: on a bad line the reader can go back to his issue. */
export function ComingNews({ children }: { children: ReactNode }) {
  const canGoBack = hasStartedOnPrintedEdition()
  const goBack = () => openPrintedEdition()
  useBackToClose(canGoBack, goBack)
  return (
    <View style={[styles.area, { backgroundColor: Css.getDefaultBackgroundColor() }]}>
      {canGoBack && (
        <ActionBar
          considerSafeArea
          left={CommonHeader._getHeaderLeftButtonsBackButtonOnly({}, goBack)}
          center={CommonHeader._getLogo()}
          right={CommonHeader._getEmptyPlaceHolders()}
        />
      )}
      {children}
    </View>
  )
}

const styles = StyleSheet.create({ area: { flex: 1 } })
