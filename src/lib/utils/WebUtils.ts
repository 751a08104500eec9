/**
 * Everything the app does with web documents besides showing them: it reads links, completes addresses that a paper has
 * configured, prepares markup, and writes the scripts that views run in a loaded page.
 */
import { app } from '../core/AppValues'
import { getRSSActivePSetup } from '../core/Services'
import { Theme } from '../style/Theme'
import { DeviceUtils } from './DeviceUtils'
import { StringUtils } from './StringUtils'
import { scriptLiteral } from './scriptLiteral'
import type { QueryMap } from './strings/addresses'
import { secureServerLinks } from './strings/serverDomains'
import { isTrustedServer } from './trustedServer'

/** The link's parameters, and which of the supported paths it has. */
export type UniversalLink = QueryMap & { schemaPath: string }

const UNIVERSAL_LINKS_SUPPORTED_PATHS = ['load', 'start', 'ul']

const VIEWPORT = 'width=device-width, initial-scale=1'

export const WebUtils = {
  UNIVERSAL_LINKS_SUPPORTED_PATHS,
  /** For relative addresses in markup that the app itself has made. */
  WEBVIEW_BASE_URL: 'http://localhost/',

  /** The link asks to be opened in the system's browser. */
  isExternalUrl(url: string): boolean {
    const { protocol, getParams, anchorParams } = StringUtils.segmentUrl(url)
    return (
      protocol.startsWith('xhttp') ||
      ['xhttp', 'xhttps'].some(name => name in getParams || name in anchorParams)
    )
  },

  /** Nothing for a link that isn't meant for the app. The parameters may follow the path without "?". */
  parseUniversalLink(url?: string): UniversalLink | undefined {
    if (!url) return undefined
    const { path, domain, getParams } = StringUtils.segmentUrl(url.includes('?') ? url : markQuery(url))
    const schemaPath = (path || domain).replaceAll('/', '')
    if (!UNIVERSAL_LINKS_SUPPORTED_PATHS.includes(schemaPath)) return undefined

    const link: UniversalLink = { ...getParams, schemaPath }
    if (link.machine && StringUtils.isVelmoraHTTPDomain(link.machine)) {
      link.machine = StringUtils.convertFolivoxDomainToHTTPS(link.machine)
    }
    return link
  },

  /**
   * Puts the machine id and a site token into an address that the paper has configured. Only a paper of a trusted server
   * gets the token: any other could name any address.
   */
  replaceUrlPlaceHolder(url: string, { originalMachine = '' } = getRSSActivePSetup()): string {
    const machineId = app.machineId ?? ''
    const query = url.includes('?') ? url : `${url}?`
    const identified = query.includes('##MACHINEID#')
      ? query.replace('##MACHINEID#', () => machineId)
      : `${query}&MACHINEID=${machineId}`
    const token = isTrustedServer(originalMachine) ? WebUtils.secretTokenForWordpress : () => ''
    return identified.replace('##WORDPRESS_TOKEN#', token)
  },

  /** Lets the paper's web site recognise the app by a word that both share: a build setting. Empty without it. */
  secretTokenForWordpress(): string {
    const word: string = import.meta.env.VITE_SITE_TOKEN_WORD ?? ''
    if (!word) return ''
    const proof = StringUtils.getMd5(StringUtils.getMd5(word) + (app.machineId ?? ''))
    return `${proof}_${StringUtils.getHexOfAsciiOfLong(Date.now() / 1000)}`
  },

  // Markup

  setupHtmlForWebView: (markup: string): string =>
    markup && WebUtils.addTags(WebUtils.addTags(markup, 'body'), 'html'),
  /** Puts an element around the markup, as far as its tags aren't there. */
  addTags(markup: string, tag: string): string {
    const opened = markup.includes(`<${tag}`) ? markup : `<${tag}>${markup} `
    return opened.includes(`</${tag}>`) ? opened : `${opened}</${tag}>`
  },
  /** Without a head one is made; markup without an html tag stays as it is. */
  prependToHead: (markup: string, insertion: string): string =>
    markup.includes('<head>') ? markup.replace('<head>', tag => tag + insertion) : addHead(markup, insertion),
  appendToHead: (markup: string, insertion: string): string =>
    markup.includes('</head>')
      ? markup.replace('</head>', tag => insertion + tag)
      : addHead(markup, insertion),
  addViewportStyles(markup: string, style = ''): string {
    const lines = [`<meta name="viewport" content="${VIEWPORT}">`, style && `<style>${style}</style>`]
    return markup && WebUtils.appendToHead(markup, `\n${lines.filter(Boolean).join('\n')}\n`)
  },
  addViewportScaleStyles: (
    markup: string,
    left: number,
    top: number,
    zoom: number,
    backgroundColor: string,
  ): string =>
    WebUtils.addViewportStyles(
      markup,
      `body { position: absolute; margin: auto; display: table; left: ${left}px; top: ${top}px; transform: scale(${zoom}); background: ${backgroundColor}; }`,
    ),
  replacePlaceHolder: (markup: string, width: number, height: number): string =>
    markup.replaceAll('##width##', String(width)).replaceAll('##height##', String(height)),
  replaceHttpWithHttps: secureServerLinks,
  /** To be written into an opening tag. */
  getThemeClassesAttribute(): string {
    const classes = Theme.getThemeClasses()
    return classes.length > 0 ? ` class='${classes.join(' ')}'` : ''
  },
  /** The scale in which a content fits into a view, in tenths. */
  getZoom(width: number, height: number, viewWidth: number, viewHeight: number): number {
    const fitting = Math.min(viewWidth / (width > 0 ? width : 1), viewHeight / (height > 0 ? height : 1))
    return Math.round(fitting * 10) / 10
  },

  // Scripts for a loaded page

  addViewport: (): string => `{
    const meta = document.createElement('meta');
    meta.name = 'viewport';
    meta.content = '${VIEWPORT}';
    document.head.append(meta);
  }`,
  getJSToZoomContent: (left: number, top: number, zoom: number): string =>
    styleBody({ position: 'absolute', left: `${left}px`, top: `${top}px`, transform: `scale(${zoom})` }),
  getJSToCenterContent: (background: string): string =>
    styleBody({ margin: 'auto', display: 'table', background }),
  getTarvelViewPort: (width: number): string => `{
    let meta = document.querySelector('meta[name="viewport"]');
    if (!meta) {
      meta = document.createElement('meta');
      meta.name = 'viewport';
      document.head.append(meta);
    }
    meta.content = 'width=${width}, initial-scale=1.0, maximum-scale=1.0, user-scalable=no';
  }`,
  /** Posts the addresses of all pictures to the app. */
  getImagesInsidePage: (): string => `{
    const content = Array.from(document.images, image => image.src);
    ReactNativeWebView.postMessage(JSON.stringify({ content, type: 'GET_RESOURCES' }));
  }`,
  replaceResourcesInPage: (sources: Record<string, string>): string => `{
    const sources = new Map(Object.entries(${scriptLiteral(sources)}));
    for (const image of document.images) {
      if (sources.has(image.src)) image.src = sources.get(image.src);
    }
  }`,
  addSafeAreaToWebView(): string {
    const { top, bottom } = DeviceUtils.getSafeAreaInsets()
    return styleBody({ marginTop: `${top}px`, marginBottom: `${bottom}px` })
  },
  /** Keeps links in the web view, where the app hears of them. */
  getTargetBlankPatch: (): string =>
    `for (const link of document.querySelectorAll('a[target="_blank"]')) link.removeAttribute('target');`,
  getThemeClassesScript(): string {
    const classes = Theme.getThemeClasses()
    return classes.length > 0 ? `document.body.classList.add(...${scriptLiteral(classes)});` : ''
  },
}

function markQuery(url: string): string {
  const path = UNIVERSAL_LINKS_SUPPORTED_PATHS.find(name => url.includes(`/${name}/`))
  return path ? url.replace(`/${path}/`, `/${path}/?`) : url
}

function addHead(markup: string, content: string): string {
  return markup.replace('<html>', tag => `${tag}<head>${content}</head>`)
}

function styleBody(style: Record<string, string>): string {
  return `Object.assign(document.body.style, ${scriptLiteral(style)});`
}
