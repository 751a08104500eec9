/** The place of the consent page, over all screens. It is there as long as the app runs, and mostly empty. */
import { type ReactNode, useEffect, useState } from 'react'
import { type ConsentPageMode, setConsentPlace } from '../../lib/consent/iubenda/consentPage'
import { Iubenda } from '../../lib/consent/iubenda/Iubenda'
import { StringUtils } from '../../lib/utils/StringUtils'
import { velmoraSafeAreaInsets } from '../shared/screen/SafeArea'
import { IubendaWebView } from './IubendaWebView'

type Insets = { top: number; right: number; bottom: number; left: number }

const NO_INSETS: Insets = { top: 0, right: 0, bottom: 0, left: 0 }

type Page = { uri?: string; isWanted?: boolean }

type IubendaContainerProps = { children?: ReactNode; considerSafeArea?: boolean }

export function IubendaContainer({ children, considerSafeArea = true }: IubendaContainerProps) {
  const [page, setPage] = useState<Page>()
  useEffect(() => setConsentPlace((...wanted) => setPage(page => pageFor(page, ...wanted))), [])
  const insets = velmoraSafeAreaInsets() ?? NO_INSETS
  return (
    <>
      {children}
      {page && getConsentUI(page, considerSafeArea ? insets : NO_INSETS)}
    </>
  )
}

/** One that is still on its way isn't loaded anew because the time in its address has changed. */
function pageFor(before?: Page, mode?: ConsentPageMode, isWanted?: boolean): Page | undefined {
  if (!mode) return undefined
  const uri = Iubenda.getPageAddress(mode)
  return { uri: timeless(before?.uri) === timeless(uri) ? before?.uri : uri, isWanted }
}

const timeless = (uri = '') => StringUtils.removeParams(uri, ['t'])

function getConsentUI({ uri, isWanted }: Page, insets: Insets): ReactNode {
  return (
    <IubendaWebView
      key={uri}
      source={{ uri }}
      isWanted={isWanted}
      onShown={Iubenda.onShown}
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
