/**
 * For who turns articles neither by a swipe nor by the arrow keys, which screen readers keep for themselves. Nobody sees a button
 * that hasn't got the focus.
 */
import { useState } from 'react'
import { Pressable, StyleSheet } from 'react-native'
import { strings } from '../../../lib/core/Services'
import { FontText } from '../css/FontText'

type TurnButtonsProps = { index: number; last: number; goTo: (index: number) => void }

export function TurnButtons({ index, last, goTo }: TurnButtonsProps) {
  // Without the number that other buttons show.
  const [back, next] = [
    strings('btn_go_back_article', { index: '' }),
    strings('btn_go_next_article', { index: '' }),
  ]
  return (
    <>
      <TurnButton text={back.trim()} isAtEnd={index === 0} onPress={() => goTo(index - 1)} />
      <TurnButton text={next.trim()} isAtEnd={index === last} onPress={() => goTo(index + 1)} />
    </>
  )
}

type TurnButtonProps = { text: string; isAtEnd: boolean; onPress: () => void }

/** At the end it stays where it is: it may have the focus. */
function TurnButton({ text, isAtEnd, onPress }: TurnButtonProps) {
  const [hasFocus, setHasFocus] = useState(false)
  return (
    <Pressable
      role="button"
      aria-disabled={isAtEnd}
      onPress={onPress}
      onFocus={() => setHasFocus(true)}
      onBlur={() => setHasFocus(false)}
      style={[styles.button, !hasFocus && styles.hidden]}
    >
      <FontText style={styles.text}>{text}</FontText>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    zIndex: 1,
    top: 8,
    alignSelf: 'center',
    padding: 12,
    borderRadius: 4,
    backgroundColor: '#222',
  },
  hidden: { width: 1, height: 1, padding: 0, overflow: 'hidden', opacity: 0 },
  text: { color: '#fff' },
})
