/** The options page in the form that the paper has: a web page, or one within the app. */
import type { ComponentProps } from 'react'
import { getActivePSetup } from '../../../lib/core/Services'
import { OptionalPackages } from '../../../lib/utils/OptionalPackages'
import { NativeOptionsPage } from '../../optionspage/native/NativeOptionsPage'
import { NativeOptionsPageFallback } from '../../optionspage/native/NativeOptionsPageFallback'
import { Optionspage } from '../../optionspage/Optionspage'

export function OptionsPageHost(props: ComponentProps<typeof Optionspage>) {
  const { showNativeOptionsPage, showNativeOptionsPageFallbackUrl: url } = getActivePSetup()
  if (url) return <NativeOptionsPageFallback {...props} url={url} />
  if (showNativeOptionsPage && OptionalPackages.isNativeOptionsPageAvailable())
    return <NativeOptionsPage {...props} />
  return <Optionspage {...props} />
}
