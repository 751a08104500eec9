/** The app's start with its launch properties. */
import { type ComponentProps, lazy, Suspense } from 'react'
import { AppRegistry } from 'react-native'
import { links } from './host/links/Links'
import { getLocaleConfig } from './lib/core/Services'
import { PushHelper } from './lib/push/PushHelper'
import { drawnPackages } from './lib/utils/packages/drawnPackages'
import { RootComponent } from './navigation/root/RootComponent'
import { newsstandPackage } from './optionspage-package/newsstandPackage'
import { IubendaContainer } from './views/consent/IubendaContainer'
import { KitRoot } from './views/shared/KitRoot'
import { Dfp } from './views/shared/packages/Dfp'
import { loadMaps } from './views/shared/packages/Maps'

export { linkQuestion } from './navigation/linkQuestion'

/** Only while developing; the built app leaves it out. */
const Showcase = import.meta.env.DEV && lazy(showcase)

/**
 * The launch decides between the reader's app and the showcase. In a built app `Showcase` is
 * false, so the first line returns whatever `showcase` says. The flag is taken out of the
 * properties and isn't handed on.
 */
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

/**
 * `lazy` wants a module whose default export is the component, so the named export is wrapped as
 * one.
 */
async function showcase() {
  return { default: (await import('./views/shared/showcase/Showcase')).Showcase }
}

// Fills the shared object in place while this module loads, before `startApp` can be called.
Object.assign(drawnPackages, {
  Dfp,
  Maps: loadMaps(),
  IubendaContainer,
  NativeOptionsPage: newsstandPackage,
} satisfies typeof drawnPackages)

AppRegistry.registerComponent('VelmoraApplication', () => Root)
AppRegistry.registerHeadlessTask('VmHeadlessTask', () => PushHelper.onBackgroundMessage)

/**
 * The locale is set before anything is drawn. As `properties` are spread last, a `url` among them
 * wins over the one from the links.
 */
export function startApp(root: HTMLElement, properties: Record<string, unknown>): void {
  getLocaleConfig().initLocale()
  const initialProps = { url: links.initial(), ...properties }
  AppRegistry.runApplication('VelmoraApplication', { initialProps, rootTag: root as never })
}
