/** The place of the consent page, over all screens. It is there as long as the app runs, and mostly empty. */
import { type ReactNode, useEffect, useState } from 'react'
import { type ConsentPageMode, setConsentPlace } from '../../lib/consent/iubenda/consentPage'
import { Iubenda } from '../../lib/consent/iubenda/Iubenda'
import { velmoraSafeAreaInsets } from '../../navigation/root/SafeArea'
import { IubendaWebView } from './IubendaWebView'

type Insets = { top: number; right: number; bottom: number; left: number }

const NO_INSETS: Insets = { top: 0, right: 0, bottom: 0, left: 0 }

type IubendaContainerProps = { children?: ReactNode; considerSafeArea?: boolean }

export function IubendaContainer({ children, considerSafeArea = true }: IubendaContainerProps) {
  const [mode, setMode] = useState<ConsentPageMode>()
  useEffect(() => setConsentPlace(setMode), [])
  const insets = velmoraSafeAreaInsets() ?? NO_INSETS
  return (
    <>
      {children}
      {mode && getConsentUI(mode, considerSafeArea ? insets : NO_INSETS)}
    </>
  )
}

export function getConsentUI(mode: ConsentPageMode, insets = NO_INSETS): ReactNode {
  return (
    <IubendaWebView
      source={{ uri: Iubenda.getPageAddress(mode) }}
      onClose={Iubenda.onDismiss}
      onOptOut={Iubenda.onOptOut}
      onPreferenceExpressed={Iubenda.onPreferenceExpressed}
      onPreferenceNotNeeded={Iubenda.onPreferenceNotNeeded}
      injectedJavaScript={addSafeAreaToWebView(insets)}
    />
  )
}

/** Keeps the page's content out of what the device covers. */
export function addSafeAreaToWebView({ top, bottom }: Insets): string {
  if (top === 0 && bottom === 0) return ''
  return `{
    const style = document.createElement('style')
    style.textContent = 'body { margin: 0; padding-top: ${top}px; padding-bottom: ${bottom}px; }'
    document.body.append(style)
  }`
}
