/** What papers write today: `{"version": "2", "items": [...]}`, with the place of each advertisement. */
import { isList, isRecord, isSet, listOf, textOf } from '../../utils/json'
import { PlatformUtils } from '../../utils/PlatformUtils'
import type { AdConfiguration, BannerModel } from '../adModels'
import { type AdProvider, values } from '../NoticeValues'
import { leadingInteger } from '../notices/leadingInteger'
import { adPositions, adScreens, adTypes, BANNER_SIZE, BOX_SIZE, fits, regExps } from './AdKeysAndValues'

type Item = Record<string, unknown>

const { web, native } = adTypes
const SCREENS: readonly string[] = Object.values(adScreens)
const POSITIONS: readonly string[] = Object.values(adPositions)
const PROVIDERS: readonly unknown[] = Object.values(values.provider)

export class ParserV2 {
  parse(json: unknown): BannerModel[] {
    // Of several setups in a list the last one with version 2 counts, and the others are ignored
    // whole, not merged.
    const setup = (isList(json) ? listOf(json) : [json]).findLast(isVersion2)
    return listOf(setup?.items).filter(isRecord).filter(isUsable).map(toModel)
  }

  _validityCondition(model: BannerModel, wanted: AdConfiguration): boolean {
    // Screen and position must match exactly. Unit, web and provider narrow the choice only when
    // the caller names them: a false `isWeb` lets web models through too, and a model without a
    // provider fails as soon as one is wanted.
    const { screen = '', position = '', unitId, provider, isWeb } = model
    return (
      [screen === wanted.screen, position === wanted.position].every(Boolean) &&
      SCREENS.includes(screen) &&
      POSITIONS.includes(position) &&
      (!wanted.unitId || wanted.unitId === unitId) &&
      (!wanted.isWeb || isWeb) &&
      (!wanted.provider || wanted.provider === provider)
    )
  }

  getBannerModelsByConfiguration(items: BannerModel[], wanted: AdConfiguration): BannerModel[] {
    return items.filter(model => this._validityCondition(model, wanted))
  }
}

const isVersion2 = (value: unknown): value is Item => isRecord(value) && textOf(value.version) === '2'

function isUsable({ type, screen, position, os, id, provider }: Item): boolean {
  // An entry without an id is kept and gets no `unitId`; one whose id has the wrong form is
  // dropped.
  const isNamed = id == null || fits(id, idPattern(type, provider))
  // Without `os` an entry is for both systems.
  const isForDevice = !os || os === (PlatformUtils.isIOS() ? 'ios' : 'android')
  const isPlaced = fits(screen, regExps.screen) && fits(position, regExps.position)
  return (type === web.default || type === native.default) && isNamed && isPlaced && isForDevice
}

/** A page has an address, and so has a section of one of the networks. */
function idPattern(type: unknown, provider: unknown): RegExp {
  // For these two an ad unit pattern would turn down plain addresses, and isUsable would drop the
  // entry.
  return type === web.default || provider === values.provider.nativo ? regExps.url : regExps.ad_unit_id
}

function toModel(item: Item): BannerModel {
  const isWeb = item.type === web.default
  const isInside = item.position === adPositions.inside
  // A web page above or below the list gets width 0, which means all the room there is. Without
  // `w` and `h`, a web entry at the top is 0 by 50, a native one 320 by 50, and either kind inside
  // 300 by 250.
  const { width, height } = isInside ? BOX_SIZE : { ...BANNER_SIZE, ...(isWeb && { width: 0 }) }
  // A width of 0 gives way to the default, but a height of 0 is kept. An unknown provider becomes
  // undefined, so the model stays but matches no request that names one.
  return {
    screen: textOf(item.screen),
    position: textOf(item.position),
    unitId: textOf(item.id) || undefined,
    width: numberIn(item.w) || width,
    height: numberIn(item.h) ?? height,
    isWeb,
    fallback: fits(item.fallback, regExps.url) ? item.fallback : undefined,
    provider: PROVIDERS.includes(item.provider) ? (item.provider as AdProvider) : undefined,
    targeting: item.targeting as BannerModel['targeting'],
    headerText: textOf(item.headerText) || undefined,
    collapsable: isSet(item.collapsable),
    marked: isSet(item.marked),
  }
}

/**
 * A text without a digit, such as "auto", gives undefined, and toModel then takes its default
 * size.
 */
const numberIn = (value: unknown) =>
  regExps.width_height.test(textOf(value)) ? leadingInteger(value) : undefined
