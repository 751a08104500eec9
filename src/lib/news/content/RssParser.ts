/** The pictures and films of the news' items, and what their cards ask about them. */
import type { GalleryItem } from '../../store/model/GalleryItem'
import { isRecord, listOf, parseJson, textOf } from '../../utils/json'
import { StringUtils } from '../../utils/StringUtils'
import { type Article, startsWithDailymotion } from './Article'

type Fields = Partial<GalleryItem>
/** Reads a member of the medium; one that is missing is an empty text. */
type Members = (name: string) => string

const decoded = (text: string) => StringUtils.decodeHTML(text)

const dailymotion = (member: Members): Fields => ({
  caption: decoded(member('PreviewText')),
  thumbnail: member('PreviewImage'),
  textColor: member('PreviewTextColor'),
  playerId: member('playerId'),
})

/** What is read besides the address, by the medium's action. */
const FIELDS: Record<string, (member: Members) => Fields> = {
  dailymotion,
  dailymotionPlaylist: dailymotion,
  videoLink: member => ({
    caption: decoded(member('PreviewText')),
    thumbnail: member('PreviewImage'),
    textColor: member('PreviewTextColor'),
    extension: extensionOf(member),
  }),
  videoEmbed: member => ({ thumbnail: member('PreviewImage') }),
}

/** For pictures, films, and what this version doesn't know. */
const pictureFields = (member: Members): Fields => ({
  extension: extensionOf(member),
  caption: decoded(member('Caption') || member('Desc')),
  thumbnail: member('thumbnail'),
  title: decoded(member('Title')),
})

export const RssParser = {
  /** What has no address is left out; the others keep their places. */
  getGallery(text?: string): GalleryItem[] {
    return listOf(parseJson(text)).flatMap((medium, index) => {
      const item = readMedium(typeof medium === 'string' ? parseJson(medium) : medium)
      return item ? [{ ...item, index }] : []
    })
  },

  galleryHasDailymotionVideo: startsWithDailymotion,
  itemHasLiveStreamAction: (item: Article): boolean => item.isLiveStream(),
  itemHasHtml5StreamAction: (item: Article): boolean => item.isHtml5Stream(),
  itemHasLiveStreamDailymotionVideo: (item: Article): boolean => item.isDailymotionLiveStreamVideo(),
  itemHasPropertyIsSchedule: (item: Article): boolean => item.isSchedule(),
  itemHasPropertyNotClickable: (item: Article): boolean => item.action?.hasPropertyNotClickable() ?? false,
}

function readMedium(medium: unknown): GalleryItem | undefined {
  if (!isRecord(medium)) return undefined
  const member: Members = name => textOf(medium[name])
  const url = member('URL')
  if (!url) return undefined
  const action = member('Action') || (url.endsWith('.mp4') ? 'videoStream' : 'image')
  const read = Object.hasOwn(FIELDS, action) ? FIELDS[action] : undefined
  return { url, action, ...(read ?? pictureFields)(member) }
}

function extensionOf(member: Members): string {
  return member('Type') || 'jpg'
}
