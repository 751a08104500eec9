/** All that the newsstand's host gets of it. Its screens come in a file of their own, once a reader opens them. */
import { EventRegister } from '../lib/core/EventRegister'
import { Message } from '../lib/newsstand/Message'
import { URI } from '../lib/newsstand/URI'
import { latePart } from '../views/shared/late/latePart'
import { ComingNewsstand } from './ComingNewsstand'
import { setFavoriteEdition } from './container/favoriteEdition'
import { getVersion } from './container/version'
import { Events } from './Events'
import { Edition } from './editions/Edition'
import { Issue } from './editions/Issue'
import { Publication } from './editions/Publication'
import { Special } from './editions/Special'
import { Navigation } from './navigation/Navigation'
import type { RootProps } from './Root'
import { Route } from './routes/Route'
import { RouteAction } from './routes/RouteAction'
import { RouteEdition } from './routes/RouteEdition'
import { RouteEditionsDate } from './routes/RouteEditionsDate'
import { RouteUrl } from './routes/RouteUrl'

declare module '../lib/utils/packages/contracts' {
  interface Packages {
    NativeOptionsPage: typeof newsstandPackage
  }
}

export const newsstandPackage = {
  default: latePart<RootProps>(async () => (await import('./Root')).Root, false, ComingNewsstand),
  Methods: {
    getVersion,
    /** Of the newsstand that is shown. */
    setFavoriteEdition,
    /** Runs a script in every web page that the newsstand shows. */
    jsInjectionOnActiveWebViews: (script: { js?: string }): void =>
      EventRegister.emit(Events.JS_INJECTION, script),
    Navigation,
  },
  Models: {
    ...{ Edition, Issue, Publication, Special },
    ...{ Route, RouteAction, RouteEdition, RouteEditionsDate, RouteUrl },
    ...{ Message, URI },
  },
}
