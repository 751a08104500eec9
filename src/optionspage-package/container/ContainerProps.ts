/** What the newsstand's host gives, and is told. */
import type { ComponentType, ReactElement, Ref } from 'react'
import type { WebViewHandle, WebViewProps } from '../../host/webview/WebView'
import type { Edition } from '../editions/Edition'
import type { Issue } from '../editions/Issue'
import type { Publication } from '../editions/Publication'
import type { Route } from '../routes/Route'
import type { LogCallbacks } from '../utils/log'

type Values = Record<string, unknown>
type Failed = (error: unknown) => void

/** What a web view of the host's own has to understand. */
export type PageProps = Omit<WebViewProps, 'onLoadStart'> & { ref?: Ref<PageHandle> }
export type PageHandle = Pick<WebViewHandle, 'injectJavaScript' | 'watchDocument'>

/** An issue of which something lies on the device. Without a setup it can be any paper's. */
export type SavedIssue = {
  edition: string
  issue: string
  pSetup?: string
  /** The paper's code on this device. */
  paper?: string
  /** 0 = its pages are still missing. */
  status?: number
}

/** The press can end when the issue's paper is there. */
export type IssueCallbacks = { onIssuePress?: (issue: Issue) => void | Promise<void> }

/** What the newsstand's screens show. */
export type NewsstandData = {
  /** Without a network only those with issues on the device. */
  editions: Edition[]
  /** Width by height of a first page. */
  aspectRatio: number
  /** The newsstand first, but for a title. */
  drawerRoutes: Route[]
  /** Empty when no route has the asked name. */
  initialRoute: Route | ''
  /** Come after the first look. */
  specials?: Publication[]
}

/** What the host gives to the newsstand's screens. */
export type ScreenProps = {
  /** Go with every request. `isDebug` lets developers look into web pages. */
  apiParams?: Values
  /** The path of the newsstand's script on the paper's server. */
  entryPoint?: string
  hideCloseButton?: boolean
  /** Neither the button nor a swipe opens the drawer. */
  hideHamburger?: boolean
  onRouteChange(route?: Route): void
  /** Of web pages. */
  customUserAgent?: string
  /** Unless the paper's styles say otherwise. */
  supportColor?: string
  foregroundColor?: string
  isTablet?: boolean
  isDark?: boolean
  cssActiveTheme?: string
  /** A text is the address of a picture. */
  LogoComponent?: ComponentType<{ style?: never }> | ReactElement | string
  onLogoPress?: () => void
}

export type ContainerProps = ScreenProps & {
  pSetup: string
  /** The paper's server, with or without its protocol. */
  server: string
  /** Ends the paper's code on this device where other servers can have papers of the same name. */
  paperMark?: string
  /** From the server to the scripts of web pages; the paper's settings have one too. */
  baseTabPath?: string
  /** Go with the address of every page of the paper's server. A page in view keeps those that it was opened with. */
  urlParams?: Values
  /** Rises with each request for the newsstand: then the page in view comes anew, too. */
  visit?: number
  /** The name of a route or an edition; "home" is the newsstand. */
  initialRoute?: string
  onPSetupError: Failed
  onLocaleError: Failed
  onUserSettingsError: Failed
  onEditionsError: Failed
  onSpecialsError: Failed
  getSavedIssues?: () => Promise<SavedIssue[]>
  /** Shows web pages in place of the newsstand's own web view. */
  WebViewComponent?: ComponentType<PageProps>
  issueCallbacks?: IssueCallbacks
  logCallbacks?: LogCallbacks
  /** Go over the paper's settings and texts. */
  pSetupOverride?: Values
  languagePackOverride?: Record<string, string>
  /** Read at the start; later ones come through `Methods.setFavoriteEdition`. */
  favoriteEdition?: string
}
