/**
 * The paper's editions and issues for readers who use keys, their voice or a screen reader. It takes the place of the
 * options page's list of issues, and draws nothing until it is asked for.
 */
import { Component, type ReactNode, useEffect, useEffectEvent } from 'react'
import { StyleSheet } from 'react-native'
import { back } from '../../../host/back/Back'
import { FocusScope } from '../../../host/modal/FocusScope'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { FolivoxAJAX } from '../../../lib/core/FolivoxAJAX'
import { getActivePSetup, getAudio, strings } from '../../../lib/core/Services'
import { colors } from '../../../lib/utils/colors'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { hr } from '../../folivox/article/frame/hr'
import { Css } from '../../shared/css/Css'
import { FontText } from '../../shared/css/FontText'
import { ItemAccessibilityFocused } from '../../shared/shortcuts/ItemAccessibilityFocused'
import { ItemListAccessibility } from '../../shared/shortcuts/ItemListAccessibility'
import { ShortcutList, type ShortcutRow } from '../../shared/shortcuts/ShortcutList'
import { openIssue } from '../bridge/openIssue'
import { type IssueListRow, type IssueModel, makeStructure, shownText, spokenText } from './issueRows'

/**
 * Closing changes only the flag. The rows stay until the next successful opening replaces them.
 */
type State = {
  open: boolean
  /** Of the last opening. */
  structure: readonly IssueListRow[]
}

/**
 * Other code opens and closes the list through two events, not through props. An opening loads the
 * rows afresh; a press then either closes the list or hands the issue on, and the list stays up
 * until the paper has loaded.
 */
export class OptionPageAccessibility extends Component<{ shortcutPriority?: number }, State> {
  override state: State = { open: false, structure: [] }
  /**
   * Kept so that unmounting can remove both; a listener left behind would set state on a component
   * that is gone.
   */
  #listeners: ListenerId[] = []

  override componentDidMount(): void {
    this.#listeners = [
      EventRegister.on('OPEN_OPTIONSPAGE_ACCESSIBILITY', () => this.#open()),
      EventRegister.on('CLOSE_OPTIONSPAGE_ACCESSIBILITY', () => this.#close()),
    ]
  }

  override componentWillUnmount(): void {
    for (const listener of this.#listeners) EventRegister.rm(listener)
  }

  /** A list that can't be had is no list: there is nothing to hear then. */
  async #open(): Promise<void> {
    // The loading, the building of the rows and the announcement share one catch, so a failed
    // announcement also closes a list that is already showing.
    try {
      const structure = makeStructure(await FolivoxAJAX.getEditionsAndIssues(getActivePSetup()))
      this.setState({ open: true, structure })
      // A running screen reader has its own voice, and the dialog carries the same text as its
      // label. Speaking here too would say it twice.
      if (!PlatformUtils.isSystemAccessibilityEnabled())
        await getAudio().ttsStart(strings('accessibility_issue_list_header'))
    } catch {
      this.#close()
    }
  }

  #close(): void {
    this.setState({ open: false })
  }

  /**
   * A press on an edition does nothing, as it is only a heading. Keys and taps both end up here.
   */
  readonly #press = (row: IssueListRow): void => {
    if (row.type === 'close') this.#close()
    else if (row.type === 'issue') this.#openIssue(row)
  }

  /**
   * An issue doesn't carry its edition's name, only the position of the edition's row in the same
   * structure. With the rows close, Main, newest issue, that issue has editionIndex 1. The index
   * is good only for the structure it was built with, so rows must not be filtered or sorted
   * afterwards.
   */
  async #openIssue({ issue, pSetup, machine: server, editionIndex }: IssueModel): Promise<void> {
    const row = this.state.structure[editionIndex]
    // The check narrows the type: should the index meet another kind of row, the issue is asked
    // for without an edition.
    const edition = row?.type === 'edition' ? row.edition : undefined
    await openIssue({ pSetup, issue, edition, server }, { onPaperLoaded: () => this.#close() })
  }

  override render(): ReactNode {
    const { open, structure } = this.state
    // Taking the cover out of the tree also runs its cleanup, which ends its hold on Back.
    if (!open) return null
    return (
      <Cover onBack={() => this.#close()}>
        <ShortcutList<IssueListRow>
          data={structure}
          plainData={structure}
          accessibilityEnabled
          readFocusedItem={false}
          shortcutPriority={this.props.shortcutPriority ?? 0}
          onPress={this.#press}
          onPageRead={page => strings('selected_page', { page: page + 1 })}
          renderItem={this.#renderRow}
          keyExtractor={(_, index) => String(index)}
          ItemSeparatorComponent={Separator}
        />
      </Cover>
    )
  }

  readonly #renderRow = ({ item, focusedItem, onFocusChange }: ShortcutRow<IssueListRow>) => {
    // Rows are compared by their fields, not by identity, so a copy of the focused row still
    // counts. Two rows with equal fields would both be highlighted.
    const focused = focusedItem !== undefined && JSUtils.areEqualShallow(item, focusedItem)
    const backgroundColor = focused ? colors.keyboardHighlight : Css.getDefaultBackgroundColor()
    return (
      <ItemAccessibilityFocused
        touchable
        accessibilityEnabled
        focused={focused}
        onFocusChange={isFocused => onFocusChange(item, isFocused)}
        accessibilityLabel={spokenText(item, this.state.structure)}
        onPress={() => this.#press(item)}
        style={[styles.row, { backgroundColor }]}
      >
        <RowContent row={item} focused={focused} />
      </ItemAccessibilityFocused>
    )
  }
}

/** A dialog as large as the screen: what lies behind it gets no keys. */
function Cover({ onBack, children }: { onBack: () => void; children: ReactNode }) {
  // The parent passes a new onBack with each render. The effect event always calls the latest one,
  // so the overlay is entered once on mounting and not again with every render; what openOverlay
  // returns serves as the cleanup.
  const close = useEffectEvent(onBack)
  useEffect(() => back.openOverlay(() => close()), [])
  return (
    <FocusScope
      aria-label={strings('accessibility_issue_list_header')}
      style={[StyleSheet.absoluteFill, { backgroundColor: Css.getDefaultBackgroundColor() }]}
    >
      {children}
    </FocusScope>
  )
}

function RowContent({ row, focused }: { row: IssueListRow; focused: boolean }) {
  if (row.type === 'close')
    return <ItemListAccessibility text={shownText(row)} focused={focused} style={styles.text} />
  // On the highlight the theme's own colour might not be read.
  const color = focused ? colors.black : Css.getDefaultForegroundColor()
  // An edition stays white on black even with the focus on it; the colour worked out above is for
  // issues.
  const look = row.type === 'edition' ? styles.edition : { color }
  return <FontText style={[styles.text, look]}>{shownText(row)}</FontText>
}

/**
 * Defined outside render so that it stays the same component type; a new function each time would
 * mount every separator anew.
 */
const Separator = () => hr(styles.separator)

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
  text: { width: '100%', paddingHorizontal: 12, paddingVertical: 10, fontSize: 18 },
  edition: { backgroundColor: colors.black, color: colors.white },
  separator: { height: 0.5, backgroundColor: colors.black },
})
