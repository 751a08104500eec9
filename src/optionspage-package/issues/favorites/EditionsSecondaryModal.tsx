/** Where the reader chooses his favourite editions. Each choice counts at once. */
import { useContext, useState } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import { ModalWindow } from '../../../host/modal/ModalWindow'
import { colors } from '../../../lib/utils/colors'
import { Css } from '../../../views/shared/css/Css'
import { Edition } from '../../editions/Edition'
import { EditionsHelper } from '../../editions/EditionsHelper'
import { LiveConfig } from '../../settings/LiveConfig'
import { SelectedEditionsContext } from '../../settings/SelectedEditionsContext'
import { CARD_MARGIN, commonStyles, DRAWER_PERMANENT } from '../../style/commonStyles'
import { EditionList } from '../editions/EditionList'
import { EditionsSecondaryModalHeader } from './EditionsSecondaryModalHeader'
import { EditionsTags } from './EditionsTags'
import { filterEditions } from './filterEditions'
import { SearchInput } from './SearchInput'

/**
 * The caller owns the open state: the window only asks to be closed, and stays until visible turns
 * false.
 */
type EditionsSecondaryModalProps = { onClose: () => void; visible?: boolean; editions: Edition[] }

/**
 * The close button, the backdrop, the back button and a choice in the list all end in the same
 * onClose, so the caller has one place where the window shuts.
 */
export function EditionsSecondaryModal({ onClose, visible = false, editions }: EditionsSecondaryModalProps) {
  // The width is read by a hook, so the sheet is measured anew when the window is resized or
  // turned. It takes the smaller of DRAWER_PERMANENT and the window, less a card margin on both
  // sides.
  const { width } = useWindowDimensions()
  const title = LiveConfig.getLocale().strings('str_modal_header_preferred_edition')
  return (
    <Css classes={['opt-editions-secondary-modal', 'opt-editions-secondary-container']}>
      <ModalWindow
        isOpen={visible}
        way="fade"
        // It closes with a choice: a quick second tap shall not open what lies beneath.
        duration={visible ? 300 : 700}
        aria-label={title}
        backdropColor={colors.transparent600}
        onBackdropPress={onClose}
        onBackButtonPress={onClose}
        style={styles.window}
      >
        <Css classes={['opt-editions-secondary-content']}>
          <View
            style={[
              commonStyles.modalContent,
              styles.sheet,
              {
                width: Math.min(DRAWER_PERMANENT, width) - 2 * CARD_MARGIN,
                backgroundColor: Css.getDefaultBackgroundColor(),
              },
            ]}
          >
            <EditionsSecondaryModalHeader title={title} onClose={onClose} />
            <Choice editions={editions} onChoose={onClose} />
          </View>
        </Css>
      </ModalWindow>
    </Css>
  )
}

/** Made anew at each opening, with an empty search. */
function Choice({ editions, onChoose }: { editions: Edition[]; onChoose: () => void }) {
  const [searchText, setSearchText] = useState('')
  // The names come from the shared context, so a change made here also reaches the band of
  // favourites on the page, which reads the same context.
  const { editions: names, setEdition } = useContext(SelectedEditionsContext)
  // EditionList takes a single edition, so the search results are hung under a made-up parent, of
  // which only the group is shown. It is built at each render and belongs to nothing else.
  const merged = new Edition()
  merged.setName('merged')
  merged.setGroup(filterEditions(editions, searchText))
  // The tags are looked up in all editions and not in the search results, so a search hides no
  // favourite; a name without an edition is dropped. The list has the search text as its key: each
  // change of the text mounts it anew, and no state of the former results remains.
  return (
    <>
      <SearchInput
        placeholder={LiveConfig.getLocale().strings('str_search')}
        onChangeText={setSearchText}
        textColor={Css.getDefaultForegroundColor()}
        style={[commonStyles.shadow, styles.search, { backgroundColor: Css.getDefaultBackgroundColor() }]}
      />
      <View style={[commonStyles.container, { backgroundColor: Css.getAlternateDefaultBackgroundColor() }]}>
        <EditionsTags
          tags={names.flatMap(name => EditionsHelper.getEditionByName(editions, name) ?? [])}
          onTagPress={setEdition}
        />
        <EditionList
          key={searchText}
          edition={merged}
          horizontal={false}
          onlyGroup
          isSelected={edition => names.includes(edition.getName())}
          onFavoritePress={edition => {
            // A press on a tag calls setEdition alone and leaves the window open, so several
            // favourites can be taken out in one visit. A choice in the list closes it as well.
            setEdition(edition)
            onChoose()
          }}
        />
      </View>
    </>
  )
}

/**
 * The sheet fills the height between the paddings of 50 above and below. The search field is
 * raised so that its shadow falls on the list, which is drawn after it and would otherwise cover
 * it.
 */
const styles = StyleSheet.create({
  window: { alignItems: 'center', paddingVertical: 50 },
  sheet: { flex: 1, padding: 0 },
  search: { zIndex: 1, borderWidth: 0, borderBottomWidth: 1, borderColor: colors.grey },
})
