/** The app's start with its launch properties. */
import { type ComponentProps, lazy, Suspense } from 'react'
import { AppRegistry } from 'react-native'
import { links } from './host/links/Links'
import { getLocaleConfig } from './lib/core/Services'
import { PushHelper } from './lib/push/PushHelper'
import { OptionalPackages } from './lib/utils/OptionalPackages'
import { RootComponent } from './navigation/root/RootComponent'
import { newsstandPackage } from './optionspage-package/newsstandPackage'
import { KitRoot } from './views/shared/KitRoot'

/** Only while developing; the built app leaves it out. */
const Showcase = import.meta.env.DEV && lazy(showcase)

function Root({ showcase, ...launch }: ComponentProps<typeof RootComponent> & { showcase?: boolean }) {
  if (!Showcase || !showcase) return <RootComponent {...launch} />
  return (
    <KitRoot>
      <Suspense>
        <Showcase />
      </Suspense>
    </KitRoot>
  )
}

async function showcase() {
  return { default: (await import('./views/shared/showcase/Showcase')).Showcase }
}

OptionalPackages.modules.NativeOptionsPage = newsstandPackage

AppRegistry.registerComponent('VelmoraApplication', () => Root)
AppRegistry.registerHeadlessTask('VmHeadlessTask', () => PushHelper.onBackgroundMessage)

export function startApp(root: HTMLElement, properties: Record<string, unknown>): void {
  getLocaleConfig().initLocale()
  const initialProps = { url: links.initial(), ...properties }
  AppRegistry.runApplication('VelmoraApplication', { initialProps, rootTag: root as never })
}
