/** The bar under a text that is read aloud: how far the voice is, and buttons to pause and to end it. */
import { Component, createRef } from 'react'
import { StyleSheet, View } from 'react-native'
import type { PlayerProps, PlayerState, SpeechPlayer } from '../../../lib/audio/AudioManager'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getActivePSetup, strings } from '../../../lib/core/Services'
import { colors } from '../../../lib/utils/colors'
import { VelmoraButton } from '../buttons/VelmoraButton'
import { Css } from '../css/Css'
import { VelmoraIcon, VelmoraIconType } from '../icon/VelmoraIcon'
import { ProgressCircle } from '../progress/ProgressCircle'

/**
 * Used for the bar's style and for the height told to others, which must agree or the end of a
 * text stays covered.
 */
const HEIGHT = 50

export class Player extends Component<PlayerProps, PlayerState> implements SpeechPlayer {
  /**
   * `playing` is true from the start, so the first bar shown offers the pause button.
   */
  override state = { progress: 0, playing: true, visible: false }
  readonly #progress = createRef<ProgressCircle>()

  /**
   * The state gives a circle just its starting value. Once it is applied, the callback hands the
   * figure to the circle directly, so one that was drawn before follows too.
   */
  initWithState(state: PlayerState): void {
    this.setState(state, () => this.setProgress(state.progress))
  }

  show(): void {
    this.#setVisibility(true)
  }

  hide(): void {
    this.#setVisibility(false)
  }

  /** As the button does. */
  readonly toggle = (): void => {
    // The report waits for the new state: a press while `playing` is true sets it to false, and
    // then `onPause` is called.
    this.setState(({ playing }) => ({ playing: !playing }), this.#report)
  }

  playing(): void {
    // A change made here is reported through `onResume`; when the bar already shows playing,
    // nothing is reported.
    if (!this.state.playing) this.setState({ playing: true }, this.#report)
  }

  /**
   * Unlike `playing`, this changes the button without calling `onPause`.
   */
  paused(): void {
    this.setState(({ playing }) => (playing ? { playing: false } : null))
  }

  /** Draws nothing else anew. */
  setProgress(progress: number): void {
    // Goes past the state, so `state.progress` keeps the figure of the last `initWithState`. While
    // the bar is hidden there is no circle and the call has no effect.
    this.#progress.current?.updateProgress(progress)
  }

  /**
   * Reads the state as it is now, so it has to run as a callback of `setState`; called right after
   * it, it could report the old value.
   */
  readonly #report = () => {
    if (this.state.playing) this.props.onResume?.()
    else this.props.onPause?.()
  }

  readonly #close = () => {
    this.hide()
    this.props.onClose?.()
  }

  #setVisibility(visible: boolean) {
    // The comparison is made with changes already queued, so showing a bar twice causes one
    // drawing and one height event.
    this.setState(state => (state.visible === visible ? null : { visible }))
  }

  override componentDidUpdate(_: unknown, { visible }: PlayerState): void {
    // Pausing and resuming update the component too, but leave the height alone, so just a change
    // of visibility is told.
    if (visible !== this.state.visible) this.#tellHeight(this.state.visible)
  }

  override componentWillUnmount(): void {
    // A player that was never shown must stay silent when it goes: its 0 would take away the room
    // made for another player's bar.
    if (this.state.visible) this.#tellHeight(false)
  }

  #tellHeight(visible: boolean) {
    // With the setting off nothing is drawn even when `visible` is true, so the height told is 0,
    // in step with `render`.
    const height = visible && getActivePSetup().enableTextToSpeechPlayer ? HEIGHT : 0
    EventRegister.emit('TTS_PLAYER_CHANGE', { height })
  }

  override render() {
    const { progress, playing, visible } = this.state
    if (!visible || !getActivePSetup().enableTextToSpeechPlayer) return null
    return (
      <Css classes={['tts-player-parent']}>
        <View style={styles.bar}>
          {playing ? (
            <PlayerButton icon="pause" look="pause" label={strings('voice_stop')} onPress={this.toggle} />
          ) : (
            <PlayerButton icon="play" look="resume" label={strings('voice_read')} onPress={this.toggle} />
          )}
          <Css classes={['tts-player-spinner-parent']}>
            {/* Screen readers say each change of it, and so interrupt the voice. */}
            <View aria-hidden style={styles.progress}>
              <ProgressCircle
                ref={this.#progress}
                bar
                advanced
                label={strings('voice_read')}
                startProgress={progress}
                cssClasses={['tts-player-spinner']}
              />
            </View>
          </Css>
          <PlayerButton icon="close" look="close" label={strings('btn_close')} onPress={this.#close} />
        </View>
      </Css>
    )
  }
}

/**
 * `icon` names the glyph and `look` ends the style class: the play button has the glyph 'play' but
 * the class 'tts-player-icon-resume'.
 */
type PlayerButtonProps = { icon: string; look: string; label: string; onPress: () => void }

function PlayerButton({ icon, look, label, onPress }: PlayerButtonProps) {
  return (
    <Css classes={['tts-player-icon-parent']}>
      <VelmoraButton aria-label={label} style={styles.button} onPress={onPress}>
        <Css classes={['tts-player-icon', `tts-player-icon-${look}`]}>
          <VelmoraIcon type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS} name={icon} style={styles.icon} />
        </Css>
      </VelmoraButton>
    </Css>
  )
}

/**
 * The bar is positioned absolutely and takes no room in the layout, which is why its height is
 * sent out as an event.
 */
const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    bottom: 0,
    left: 0,
    right: 0,
    height: HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    borderTopWidth: 1,
    borderColor: colors.black,
    backgroundColor: colors.white,
  },
  button: { width: 50, height: '100%', alignItems: 'center', justifyContent: 'center' },
  icon: { fontSize: 20, color: colors.black },
  progress: { flex: 1, backgroundColor: colors.grey300 },
})
