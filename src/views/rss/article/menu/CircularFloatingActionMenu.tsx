/** What a reader can do with an article: share and keep it, have larger letters, or have it read to him. */
import { useEffect, useState } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'
import { EventRegister } from '../../../../lib/core/EventRegister'
import {
  getAudio,
  getRSSActivePSetup,
  getRssIndex,
  getUserSettings,
  strings,
} from '../../../../lib/core/Services'
import type { Article } from '../../../../lib/news/content/Article'
import { ACTION_SAVE_FOR_LATER } from '../../../../lib/news/content/itemActions'
import { getRssFavoritesConfig } from '../../../../lib/news/index/RssFavoritesConfig'
import { ColorUtils } from '../../../../lib/utils/ColorUtils'
import { colors } from '../../../../lib/utils/colors'
import { usePlayerHeight } from '../../../shared/audio/usePlayerHeight'
import { getAccentColor } from '../../../shared/css/accentColor'
import { Css } from '../../../shared/css/Css'
import { ImageIconChooser } from '../../../shared/icon/ImageIconChooser'
import { VelmoraIconType } from '../../../shared/icon/VelmoraIcon'
import { shareLink } from '../../../shared/links/shareLink'
import { useRedrawAfter } from '../../../shared/useRedrawAfter'
import { getIconAction, getTitleAction } from '../../layouts/header/tileActions'
import { CircularMenu, type CircularMenuItem } from './CircularMenu'

/**
 * What isn't used by name in the component goes on to the circular menu as it is: the degrees, the
 * item size and the style.
 */
type ActionMenuProps = {
  item: Article
  /** The text to read aloud. */
  getInnerText?: () => string
  /** The page isn't the app's own: its letters stay. */
  loadUrlInArticle?: boolean
  startDegree: number
  endDegree: number
  itemSize: number
  /** In a light theme. */
  buttonColor?: string
  /**
   * For the plus sign, and only used where it can be read on the button.
   */
  buttonTextColor?: string
  style?: StyleProp<ViewStyle>
}

export const BUTTON_SIZE = 45
const RADIUS = 120
const CIRCULAR_MENU_ICON_SIZE = 27
const PLUS_SIZE = 24
const { MATERIAL_ICONS, MATERIAL_COMMUNITY_ICONS } = VelmoraIconType

/**
 * Puts together the entries that suit this article and this paper and leaves their arrangement to
 * `CircularMenu`. What the entries show lives outside it, in the favourites and the audio, so it
 * listens for their events to draw itself again.
 */
export function CircularFloatingActionMenu({
  item,
  getInnerText,
  loadUrlInArticle = false,
  buttonColor,
  buttonTextColor,
  ...place
}: ActionMenuProps) {
  Css.use()
  // Favourites are kept elsewhere; without this the icon and label would stay as they were after a
  // press.
  useRedrawAfter('TOGGLE_FAVORITE', 'CLEAR_FAVORITES')
  const isSpeaking = useSpeaking()
  const playerHeight = usePlayerHeight()
  // Worked out once, at the first drawing, and kept while the menu is mounted.
  const [subject] = useState(() => getSubject(item))
  const ground = Css.getDefaultBackgroundColor()
  // In a dark theme, or without a colour of its own, the button takes the default background.
  const color = (!Css.isDarkTheme() && buttonColor) || ground

  const favorite = { action: ACTION_SAVE_FOR_LATER }
  // An entry that isn't offered is `false` or otherwise left out by its condition, and the `false`
  // ones are filtered off before the menu gets the list.
  const items: (CircularMenuItem | false)[] = [
    {
      label: strings('action_share'),
      icon: <MenuIcon look="share" type={MATERIAL_ICONS} name="share" />,
      onPress: () => void shareLink({ url: item.source, title: subject, text: item.title }),
    },
    {
      label: getTitleAction(favorite, { tile: item }),
      icon: (
        <Css classes={['article-floating-button-favorite']}>
          <FavoriteIcon item={item} />
        </Css>
      ),
      onPress: () => getRssFavoritesConfig().toggleFavorite(item),
    },
    !loadUrlInArticle && {
      label: strings('settings_font_size'),
      icon: <MenuIcon look="font" type={MATERIAL_COMMUNITY_ICONS} name="format-size" />,
      onPress: () => getUserSettings().toggleFontSize(false, true),
    },
    getRSSActivePSetup().enableTextToSpeech && {
      label: strings(isSpeaking ? 'voice_stop' : 'voice_read'),
      icon: (
        <MenuIcon
          look="tts"
          type={MATERIAL_COMMUNITY_ICONS}
          name={isSpeaking ? 'volume-high' : 'volume-mute'}
        />
      ),
      // Uses the state as last drawn, so the press does what the label says.
      onPress: () => readAloud(isSpeaking, getInnerText),
    },
  ]
  return (
    <Css classes={['article-floating-button']}>
      <CircularMenu
        {...place}
        style={[place.style, { marginBottom: playerHeight }]}
        items={items.filter(offered => offered !== false)}
        label={strings('btn_more')}
        icon={<PlusIcon color={plusColor(color, buttonTextColor)} />}
        size={BUTTON_SIZE}
        radius={RADIUS}
        buttonColor={color}
        itemColor={ground}
        backdropColor={colors.modalBackground}
      />
    </Css>
  )
}

/** Whatever is being read, from this article or another. */
function useSpeaking(): boolean {
  // Asks the audio at the start, since a reading may have begun before this menu was there;
  // without audio it counts as silent.
  const [isSpeaking, setSpeaking] = useState(() => getAudio()?.ttsIsSpeaking() ?? false)
  useEffect(() => {
    const listeners = [
      EventRegister.on('TTS_ENGINE_STARTED', () => setSpeaking(true)),
      EventRegister.on('TTS_ENGINE_STOPPED', () => setSpeaking(false)),
    ]
    // Both listeners go with the menu, so no event sets the state of one that is gone.
    return () => listeners.forEach(EventRegister.rm)
  }, [])
  return isSpeaking
}

/**
 * While anything is being read, a press only stops it, even if it was another article; a second
 * press then starts this one.
 */
function readAloud(isSpeaking: boolean, getInnerText?: () => string): void {
  const audio = getAudio()
  if (isSpeaking) {
    audio?.ttsStop()
    return
  }
  // Asked for at the press, not before, as the web view tells its text late. Without a text
  // nothing starts.
  const text = getInnerText?.()
  if (text) audio?.ttsStart(text)
}

/** Of a mail, as the paper wants it. */
export function getSubject({ title }: Pick<Article, 'title'>): string {
  // The paper's pattern, or the bare title without one. The values are given as functions because
  // `replace` reads signs such as '$&' in a plain string as commands: a title 'Win $$5' would lose
  // one of its dollars. Only the first of each placeholder is filled.
  const template = getRssIndex().customSubject
  const { paperName = '' } = getRSSActivePSetup()
  return template ? template.replace('##paper##', () => paperName).replace('##title##', () => title) : title
}

/** One that can be read on the button: the paper's accent colour, if possible. */
export function plusColor(ground: string, wanted?: string): string | undefined {
  // Tried in this order: the paper's accent colour, the wanted one, then one determined from the
  // ground, which is there for every case.
  const { supportColor = colors.black } = getRssIndex()
  // Readable means that one of the two is clear and the other isn't. On a clear ground a clear
  // accent colour is passed over, and a dark one taken.
  const isReadable = (color: string) => ColorUtils.isClearColor(color) !== ColorUtils.isClearColor(ground)
  if (isReadable(supportColor)) return supportColor
  if (wanted && isReadable(wanted)) return wanted
  return ColorUtils.determineTextColor(ground)
}

/**
 * `look` ends the name of the style class, so 'share' is styled by
 * 'article-floating-button-share'.
 */
function MenuIcon({ look, type, name }: { look: string; type: string; name: string }) {
  return (
    <Css classes={[`article-floating-button-${look}`]}>
      <ImageIconChooser
        type={type}
        name={name}
        style={{ fontSize: CIRCULAR_MENU_ICON_SIZE, color: getAccentColor() }}
      />
    </Css>
  )
}

/**
 * The icon comes from the same place as the one on the tiles, so an article looks alike in both
 * once it is kept.
 */
function FavoriteIcon({ item, style }: { item: Article; style?: object }) {
  const color = getAccentColor()
  return getIconAction(
    { action: ACTION_SAVE_FOR_LATER },
    { tile: item, size: CIRCULAR_MENU_ICON_SIZE, style, color },
  )
}

function PlusIcon({ color }: { color?: string }) {
  return (
    <Css classes={['article-floating-button-plus']}>
      <ImageIconChooser type={MATERIAL_ICONS} name="add" style={{ fontSize: PLUS_SIZE, color }} />
    </Css>
  )
}
