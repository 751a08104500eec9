/** The cards of an edition list: a folder, a favourite that can be chosen, and the way back. */
import { StyleSheet } from 'react-native'
import { strings } from '../../../lib/core/Services'
import { colors } from '../../../lib/utils/colors'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { Css } from '../../../views/shared/css/Css'
import type { Edition } from '../../editions/Edition'
import { IcBackCircle, IcHeartMinus, IcHeartPlusOutline, IcNewspaperMultiple } from '../../icons/icons'
import { VmImageIcon } from '../../icons/VmImageIcon'
import { LiveConfig } from '../../settings/LiveConfig'
import { type CardIcon, EditionItem, type EditionItemProps } from './EditionItem'

/**
 * Each card builds its own icons, so callers can't pass them, and the edition is declared again
 * here as one that must be given.
 */
type CardProps = Omit<EditionItemProps, 'edition' | 'icons'> & { edition: Edition }
type FavoriteProps = CardProps & {
  selected: boolean
  onFavoriteIconPress: (edition: Edition) => void
}

/** Leads out of the edition. */
export function EditionBackItem({ edition, ...props }: CardProps) {
  // One colour serves both the dashed border and the arrow, because the card itself has no
  // background that would set it off.
  const color = Css.getDefaultForegroundColor()
  return (
    <EditionItem
      {...props}
      edition={edition}
      label={`${strings('btn_back')}, ${edition.getLabel()}`}
      showThumbnail={false}
      style={[styles.back, { borderColor: color }]}
      iconBoxStyle={styles.backIcon}
      icons={[
        {
          name: 'back',
          Icon: (
            <IcBackCircle
              width={40}
              height={40}
              fill={color}
              style={PlatformUtils.isRTL() && styles.mirrored}
            />
          ),
        },
      ]}
    />
  )
}

/**
 * The folder's own icon carries no button: opening hangs on the press of the card, while the
 * heart, if there is one, brings a button of its own.
 */
type FolderProps = CardProps & {
  onFolderIconPress: (edition: Edition) => void
  /** With it the folder can be a favourite as well. */
  favorite?: Pick<FavoriteProps, 'selected' | 'onFavoriteIconPress'>
}

/**
 * The order of the attributes matters: an onItemPress among the props replaces the opening of the
 * folder, whereas edition and icons come after the spread and can't be replaced.
 */
export function EditionFolderItem({ edition, onFolderIconPress, favorite, ...props }: FolderProps) {
  const open = () => onFolderIconPress(edition)
  const folder = { name: 'folder', Icon: folderIcon(edition.getIcon()) }
  return (
    <EditionItem
      onItemPress={open}
      {...props}
      edition={edition}
      icons={favorite ? [folder, heart(edition, favorite)] : [folder]}
    />
  )
}

/**
 * A press on the card gets the same callback as the heart, unless the props bring another
 * onItemPress.
 */
export function EditionFavoriteItem({ edition, selected, onFavoriteIconPress, ...props }: FavoriteProps) {
  return (
    <EditionItem
      onItemPress={onFavoriteIconPress}
      {...props}
      edition={edition}
      icons={[heart(edition, { selected, onFavoriteIconPress })]}
    />
  )
}

/**
 * A missing or an empty address both lead to the drawn newspaper; otherwise the image is tinted
 * black, so that it matches the drawn icons.
 */
function folderIcon(uri?: string): CardIcon['Icon'] {
  if (!uri) return <IcNewspaperMultiple width={30} height={30} fill={colors.black} />
  return <VmImageIcon source={{ uri }} tintColor={colors.black} style={styles.icon} resizeMode="contain" />
}

function heart(
  edition: Edition,
  { selected, onFavoriteIconPress }: NonNullable<FolderProps['favorite']>,
): CardIcon {
  // The icon shows what a press will do and not the present state: a minus for a favourite, a plus
  // for what isn't one yet.
  const Heart = selected ? IcHeartMinus : IcHeartPlusOutline
  const favorites = LiveConfig.getLocale().strings('str_modal_header_preferred_edition')
  return {
    name: 'favorite',
    Icon: <Heart width={30} height={30} fill={colors.black} />,
    button: {
      label: `${favorites}: ${edition.getLabel()}`,
      // The closure hands over the edition, so the callback doesn't depend on what the button
      // passes to its handler.
      onPress: () => onFavoriteIconPress(edition),
    },
  }
}

/**
 * The arrow is mirrored by a negative horizontal scale, which turns it round for right-to-left
 * scripts without a second icon.
 */
const styles = StyleSheet.create({
  icon: { width: 30, height: 30 },
  back: {
    borderWidth: 2,
    borderStyle: 'dashed',
    backgroundColor: colors.transparent,
    boxShadow: 'none',
  },
  mirrored: { transform: [{ scaleX: -1 }] },
  backIcon: { backgroundColor: colors.transparent, boxShadow: 'none' },
})
