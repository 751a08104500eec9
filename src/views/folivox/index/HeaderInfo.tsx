/** The texts above an article or the index: where the reader is, and more about it at the other end. */
import { Component } from 'react'
import { StyleSheet, View } from 'react-native'
import type { AppEvents } from '../../../lib/core/AppEvents'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { StringUtils } from '../../../lib/utils/StringUtils'
import { Css } from '../../shared/css/Css'
import { FontText } from '../../shared/css/FontText'
import { HEADER_FONT_SIZE } from '../../shared/css/layout'
import { ItemAccessibilityFocused } from '../../shared/shortcuts/ItemAccessibilityFocused'

type Texts = { leftText: string; rightText: string }

export type HeaderInfoProps = Partial<Texts> & {
  /** What the left text stands for, where it doesn't say so. */
  name?: string
  color?: string
  /** Of the left text; the right one is smaller. */
  textSize?: number
  accessibilityEnabled?: boolean
  /** Brings other texts, until the header is drawn again. */
  onChangeEventName?: Extract<keyof AppEvents, 'FOLIVOX_ARTICLE_CHANGE' | 'FOLIVOX_INDEX_CHANGE'>
}

const SMALLER = 4

/**
 * The texts live in a private field and not in React state, because they have two sources: the
 * props and the event. Whichever came last is shown, and both go through #take, which also tells
 * whether a redraw is worthwhile.
 */
export class HeaderInfo extends Component<HeaderInfoProps> {
  #texts = textsOf(this.props)
  #listener?: ListenerId

  override componentDidMount(): void {
    const { onChangeEventName } = this.props
    // The name is read once, at mounting. A header that gets another onChangeEventName later stays
    // with its first event, so such a change needs a new key to mount it afresh.
    if (!onChangeEventName) return
    this.#listener = EventRegister.on(onChangeEventName, texts => {
      // React sees no change here, as nothing in props or state differs, so the redraw has to be
      // forced. forceUpdate passes by shouldComponentUpdate, which would otherwise put the texts
      // of the props back at once.
      if (this.#take(texts)) this.forceUpdate()
    })
  }

  override componentWillUnmount(): void {
    EventRegister.rm(this.#listener)
  }

  override shouldComponentUpdate(props: HeaderInfoProps): boolean {
    // #take must stand first, since it also stores the texts: behind the other test it would be
    // skipped whenever, say, the color changed. Example: the props say "News" and an event brought
    // "Sport"; when the parent draws again with "News", the props are equal but #take returns
    // true, and "News" is back.
    return this.#take(props) || !JSUtils.areEqualShallow(props, this.props)
  }

  /** Whether they are others. */
  #take(source: Partial<Texts>): boolean {
    const texts = textsOf(source)
    // Compared before the field is overwritten, and by value, as textsOf makes a new object each
    // time.
    const isNew = !JSUtils.areEqualShallow(texts, this.#texts)
    this.#texts = texts
    return isNew
  }

  override render() {
    const { name, color, textSize, accessibilityEnabled } = this.props
    const { rightText } = this.#texts
    const leftText = StringUtils.decodeHTML(this.#texts.leftText)
    // A size of 0 counts as none. With 20 for the left text, the right one gets 20 - 4 = 16.
    const fontSize = textSize || HEADER_FONT_SIZE
    return (
      <>
        <Css classes={['folivox-article-mode-sub-header-section-parent']}>
          <View style={styles.start}>
            <ItemAccessibilityFocused
              accessibilityLabel={leftText}
              accessibilityEnabled={accessibilityEnabled}
              role="heading"
              aria-level={1}
              aria-label={name}
              style={styles.item}
            >
              <Css classes={['folivox-article-mode-sub-header-section']}>
                <FontText
                  // Screen readers would say it in place of the name.
                  aria-hidden={name !== undefined}
                  numberOfLines={1}
                  ellipsizeMode="tail"
                  style={[styles.leftText, { color, fontSize }]}
                >
                  {leftText}
                </FontText>
              </Css>
            </ItemAccessibilityFocused>
          </View>
        </Css>
        {rightText !== '' && (
          <Css classes={['folivox-article-mode-sub-header-info-parent']}>
            <View style={styles.end}>
              <ItemAccessibilityFocused
                accessibilityLabel={rightText}
                accessibilityEnabled={accessibilityEnabled}
                style={styles.item}
              >
                <Css classes={['folivox-article-mode-sub-header-info']}>
                  <FontText style={[styles.rightText, { color, fontSize: fontSize - SMALLER }]}>
                    {rightText}
                  </FontText>
                </Css>
              </ItemAccessibilityFocused>
            </View>
          </Css>
        )}
      </>
    )
  }
}

/**
 * A missing text becomes an empty one and doesn't keep its former value: an event with only a
 * leftText clears the right text, whose whole block is then left out.
 */
function textsOf({ leftText = '', rightText = '' }: Partial<Texts>): Texts {
  return { leftText, rightText }
}

const styles = StyleSheet.create({
  start: { flex: 1, flexDirection: 'row', justifyContent: 'flex-start', alignItems: 'center' },
  // It has no dots to be cut with: the section's name has.
  end: { maxWidth: '75%', flexDirection: 'row', justifyContent: 'flex-end', alignItems: 'center' },
  item: { flexShrink: 1 },
  leftText: { textAlign: 'left' },
  rightText: { textAlign: 'right', fontStyle: 'italic' },
})
