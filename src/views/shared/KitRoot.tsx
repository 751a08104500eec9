/** What the kit's components need around them, once for the whole app: looks, fonts, and the layers that lie over all. */
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { VoiceOverlay } from './audio/VoiceOverlay'
import { Css } from './css/Css'
import { FontContext } from './css/FontContext'
import { DebugContext } from './debug/DebugContext'
import { HintOverlay } from './hint/HintOverlay'
import { ModalOverlay } from './modal/ModalOverlay'
import { MyBottomSheet } from './modal/MyBottomSheet'
import { LoadingOverlay } from './progress/LoadingOverlay'
import { Toast } from './toast/Toast'

type KitRootProps = {
  children?: ReactNode
  /** Lies over the kit's own layers. */
  above?: ReactNode
}

export function KitRoot({ children, above }: KitRootProps) {
  return (
    <Css.Provider>
      <FontContext.Provider>
        <DebugContext.Provider>
          <View style={styles.root}>
            {children}
            {/* In this order the later ones cover the earlier. */}
            <MyBottomSheet />
            <LoadingOverlay />
            <HintOverlay />
            <ModalOverlay />
            <VoiceOverlay />
            <Toast />
            {above}
          </View>
        </DebugContext.Provider>
      </FontContext.Provider>
    </Css.Provider>
  )
}

const styles = StyleSheet.create({ root: { flex: 1 } })
