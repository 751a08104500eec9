/** Fills the places for advertisements in an article's text, and takes away those that stay empty. */
import type { Document, Element } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import { getAdsConfig } from '../../../../../lib/ads/AdsConfig'
import { type InStoryAd, InStoryAdAlign, InStoryAdType } from '../../../../../lib/ads/InStoryAd'
import { getActivePSetup } from '../../../../../lib/core/Services'
import { adMarkerText } from '../../../../shared/webview/articleScripts'
import { attributeText } from '../markup/attributes'
import { ancestors, insertBefore, newNodes, take } from '../markup/nodes'

type SlotId = 'articleAds_top' | 'articleAds_mid' | 'articleAds_bot'

/** Around an advertisement, in pixels. */
const MARGIN = { width: 20, height: 10 }

/** A pixel of room around it, and nothing in it ever in view: `tellFrameScrolls` learns when it moves the reader. */
const SCROLLED_BY_AD = 'overflow:hidden;padding-top:1px;scroll-padding-bottom:100%;'

/** Of a line beside an advertisement. */
const LEAST_TEXT_WIDTH = 150

const [BOTTOM] = InStoryAdType.BOTTOM
const FIRST_PLACE_ONLY: readonly string[] = [...InStoryAdType.TOP, ...InStoryAdType.MIDDLE]

export function addInStoryAdsToHtml(
  story: Document,
  imagesPresent: boolean,
  /** The bottom advertisement goes to the end of the text, wherever else there is a place for it. */
  bottomAdAtLast = true,
): void {
  const ads = getAdsConfig()
  fill(story, 'articleAds_top', ads.getInStoryAdTop())
  const middle = ads.getInStoryAdMiddle()
  if (imagesPresent) {
    fill(story, 'articleAds_mid', middle)
    fill(story, 'articleAds_bot', ads.getInStoryAdBottom(), bottomAdAtLast)
    return
  }
  // Without pictures the text is too short for one in its middle.
  middle?.setType(BOTTOM)
  fill(story, 'articleAds_bot', middle ?? ads.getInStoryAdBottom(), bottomAdAtLast)
}

function fill(story: Document, id: SlotId, ad: InStoryAd | undefined, isAtLast = true): void {
  const slots = DomUtils.findAll(({ attribs }) => attribs.id === id, story.children)
  const markup = ad ? adMarkup(id, ad) : ''
  if (markup)
    for (const slot of placesFor(slots, ad?.getType() ?? '', isAtLast))
      insertBefore(slot, ...newNodes(markup))
  take(slots)
}

function placesFor(slots: Element[], type: string, isAtLast: boolean): Element[] {
  if (!isAtLast || FIRST_PLACE_ONLY.includes(type)) return slots.slice(0, 1)
  return type === BOTTOM ? slots.filter(slot => !slot.next && !ancestors(slot).length) : slots
}

function adMarkup(id: SlotId, ad: InStoryAd): string {
  const [width, height] = [ad.getWidth(), ad.getHeight()].map(
    size => Number.parseInt(String(size), 10) || 0,
  ) as [number, number]
  const outer = { width: width + MARGIN.width, height: height + MARGIN.height }
  const side = [InStoryAdAlign.LEFT, InStoryAdAlign.RIGHT].find(side => side === ad.getAlignment())
  const place = side ? `width:${outer.width}px;float:${side};` : 'text-align:center;'
  const gap = side ? gapBeside(outer.width, side) : ''
  const marker = getActivePSetup().enableInStoryAdMarker
    ? `<p class="advp" style="${place}margin:5px 0;${gap}">${adMarkerText()}</p>`
    : ''

  if (ad.getUrl()) {
    // By this name the bridge in the page knows where it is. `loadSeenAds` gives it its address.
    const page = `<object name="advertisement" aria-label="${attributeText(adMarkerText())}" width="${outer.width}" height="${outer.height}" data-page="${attributeText(ad.getUrl())}" style="margin-bottom:1px"></object>`
    return `${marker}<p id="${id}" style="display:block;height:${outer.height}px;${SCROLLED_BY_AD}${place}${gap}">${page}</p>`
  }
  const unitId = ad.getUnitId()
  if (!unitId) return ''
  const attributes = `unitId="${attributeText(unitId)}" provider="${attributeText(ad.getProvider())}" width="${width}" height="${height}"`
  const style = `display:inline-block;width:${width}px;height:${height}px;margin-top:5px;${side ? `float:${side};` : ''}`
  return (
    `${marker}<div class="native_ad_container" style="height:${outer.height}px;${place}${gap}">` +
    `<div class="native_ad" ${attributes} style="${style}"></div></div>`
  )
}

/** Where hardly a word would fit beside it, it takes the whole line: the gap is all or nothing. */
function gapBeside(width: number, side: 'left' | 'right'): string {
  const isNarrow = `(${width + LEAST_TEXT_WIDTH}px - 100%) * 999`
  return `margin-${side === 'left' ? 'right' : 'left'}:clamp(0px,${isNarrow},100% - ${width}px);`
}
