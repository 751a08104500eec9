/** A button of the layout: what it does, what it is called and where its picture comes from. */
import type { PackagedPicture } from '../../style/icons/drawn'
import { isIconFamily } from '../../style/icons/iconFamilies'
import { currentLook } from '../../style/styleStore'
import { isYes } from '../../utils/json'
import { StringUtils } from '../../utils/StringUtils'
import { actionOf } from '../ACTIONS'
import { BaseModel } from './BaseModel'

/** A glyph's name, a picture from the server, or one of the app's own, whose size is known. */
export type ButtonIcon = string | { uri: string } | PackagedPicture

export class Icon extends BaseModel {
  /** The layout's label goes before all others. */
  readonly forceText: boolean
  readonly action: string
  /** What stands after the action, such as the address of a link. */
  readonly actionValue: string | undefined
  readonly id: number
  /** The font of a glyph. */
  library: string
  /** The picture is the paper's own. */
  customIcon = false
  icon: ButtonIcon | undefined
  activeIcon: ButtonIcon | undefined
  readonly text: string
  readonly loggedInText: string
  /** The picture has room for a short text. */
  readonly innerTextSupported: boolean

  constructor(
    json: unknown,
    /** Of the style classes that can replace the picture. */
    readonly key: string,
  ) {
    super(json)
    this.forceText = isYes(this.json?.forceText)
    const [action = '', value] = this.textByKey('function').split(':')
    this.action = action
    this.actionValue = value === undefined ? undefined : StringUtils.decodeURIComponent(value)
    this.id = this.integerByKey('id', -1)
    this.library = this.textByKey('iconLibrary')
    this.setIcon(this.textByKey('iconUrlOff'))
    this.setIcon(this.textByKey('iconUrlOn'), true)
    this.text = StringUtils.decodeHTML(this.textByKey('text'))
    this.loggedInText = StringUtils.decodeHTML(this.textByKey('loggedInText'))
    this.innerTextSupported = isYes(this.getValueByKey('innerTextSupported', !this.customIcon))
  }

  /** The paper's styles go before its layout, and that before the app's own picture. */
  setIcon(jsonValue: string, activeIcon = false): void {
    const icon = this.customIconOf(jsonValue)
    const { icon: normal, activeIcon: active = normal } = actionOf(this.action) ?? {}
    if (icon !== undefined) this.customIcon = true
    if (activeIcon) this.activeIcon = icon ?? active
    else this.icon = icon ?? normal
  }

  getText(): string {
    return this.text
  }
  getLoggedInText(): string {
    return this.loggedInText
  }
  getActiveIcon(): ButtonIcon | undefined {
    return this.activeIcon
  }
  getIcon(): ButtonIcon | undefined {
    return this.icon
  }
  getAction(): string {
    return this.action
  }
  isForceText(): boolean {
    return this.forceText
  }
  isCustomIcon(): boolean {
    return this.customIcon
  }
  getLibrary(): string {
    return this.library
  }
  isLibraryIcon(): boolean {
    return isIconFamily(this.library)
  }
  supportInnerText(): boolean {
    return this.innerTextSupported
  }

  private customIconOf(jsonValue: string): ButtonIcon | undefined {
    const name = `folivox-${this.key}-icon`
    const { src, library } = currentLook().styleOf([name, `${name}-${this.action}`])
    if (src === 'default') {
      this.library = ''
      return undefined
    }
    if (library) this.library = library
    const value = src && src !== 'inherit' ? src : jsonValue
    if (this.isLibraryIcon()) return value
    return value ? { uri: StringUtils.decodeURIComponent(value) } : undefined
  }
}

/** Of a bar. */
export class FooterIcon extends Icon {
  constructor(json: unknown) {
    super(json, 'footer')
  }
}

/** Of a bar's more menu. */
export class MoreIcon extends Icon {
  constructor(json: unknown) {
    super(json, 'footer-more')
  }
}

/** Of a pane's header, or beside the pages. */
export class ArticleIcon extends Icon {
  constructor(json: unknown) {
    super(json, 'article-header')
  }
}
