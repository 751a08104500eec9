/** Downloads the rest of the edition: shows how far that has come, warns of what went wrong, and goes when all is there. */
import { createRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { ACTIONS } from '../../../../lib/buttons/ACTIONS'
import type { AppEvents } from '../../../../lib/core/AppEvents'
import { CustomAlert } from '../../../../lib/core/CustomAlert'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { strings } from '../../../../lib/core/Services'
import { DBStatus } from '../../../../lib/store/NewspaperIssue'
import { colors } from '../../../../lib/utils/colors'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import { ProgressCircle } from '../../../shared/progress/ProgressCircle'
import { FoliVoxFooterIcon, type FooterIconProps, type FooterIconState } from './FoliVoxFooterIcon'
import { FolivoxIcon } from './FolivoxIcon'
import { footerStyles } from './footerStyles'

type DownloadIconProps = FooterIconProps & {
  /** From 0 to 1, at the start only. */
  startProgress?: number
}

type DownloadState = FooterIconState & {
  /**
   * Never true together with error: an error is ignored during a download, and whatever begins or
   * ends one clears it.
   */
  downloading: boolean
  /**
   * Where a newly mounted circle begins. While one is mounted, reports go straight to it and leave
   * this as it is.
   */
  startProgress: number
  /** A picture in high resolution couldn't be had. */
  error: boolean
  /** Rounded down: a name that changes all the time can't be listened to. */
  percent: number
}

const DOWNLOAD_SPINNER_SIZE = 35
const CLASS = 'folivox-footer-icon'
const OWN_CLASS = `${CLASS}-${ACTIONS.downloadEdition.key}`
const ICON_CLASSES = ['folivox-icon', CLASS, `${CLASS}-inactive`, OWN_CLASS, `${OWN_CLASS}-inactive`]

/**
 * Steps of ten, so 0.47 becomes floor(4.7) * 10, which is 40.
 */
const percentOf = (progress: number) => Math.floor(progress * 10) * 10

/**
 * State is moved by app events: a start or a report sets downloading, an end decides by the
 * issue's status whether the button is still needed. What is drawn follows from downloading, error
 * and the network together, and getStatus and getIcon must use the same condition, or the button's
 * name and its picture would disagree.
 */
export class FoliVoxDownloadIcon extends FoliVoxFooterIcon<DownloadIconProps, DownloadState> {
  /** From its start on, only the download engine's reports change it. */
  static override getDerivedStateFromProps(): null {
    // A parent that renders again with another startProgress changes nothing here; only a new
    // mount reads it.
    return null
  }

  /**
   * Empty whenever the plain icon or a warning is drawn instead of the circle. The progress
   * listener relies on that to tell the two cases apart.
   */
  readonly #circle = createRef<ProgressCircle>()
  #listeners: ListenerId[] = []

  constructor(props: DownloadIconProps) {
    super(props)
    const { startProgress = 0 } = props
    // The base class has set its own fields by now, and the spread keeps them. Both 0 and 1 leave
    // the button idle, because only a part of an issue means a running download.
    this.state = {
      ...this.state,
      downloading: startProgress > 0 && startProgress < 1,
      startProgress,
      error: false,
      percent: percentOf(startProgress),
    }
  }

  override componentDidMount(): void {
    const { on } = EventRegister
    // Also sets visible, since an earlier finish may have hidden the button, and clears an error
    // left from the last attempt.
    const begin = (startProgress: number) =>
      this.setState({
        downloading: true,
        visible: true,
        startProgress,
        percent: percentOf(startProgress),
        error: false,
      })
    const finish = (visible: boolean) => {
      // This has to come before the state change, while the button is still on the screen.
      if (!visible) this.passFocusOn()
      this.setState({ downloading: false, visible, error: false })
    }
    // Statuses are ordered: anything below HIGH_RES_DOWNLOADED still leaves something to fetch, so
    // the button stays; from that value on it goes.
    const end = ({ status }: AppEvents['FOLIVOX_NEWSPAPER_LOADED']) =>
      finish(status < DBStatus.HIGH_RES_DOWNLOADED)
    this.#listeners = [
      on('FOLIVOX_INITIAL_DOWNLOAD_STARTED', ({ startProgress }) => begin(startProgress)),
      on('FOLIVOX_INITIAL_DOWNLOAD_FINISHED', end),
      on('FOLIVOX_DOWNLOAD_PROGRESS', ({ progress }) => {
        // A mounted circle is moved through its ref, and only the percentage goes into the state.
        // Without a circle, as when offline or after an error, the report starts the display
        // afresh: 0.6 becomes startProgress 0.6 and percent 60, which the circle picks up once it
        // can be shown. A report of 1 without a circle is dropped, so it can't bring back a button
        // that is done.
        if (this.#circle.current) {
          this.#circle.current.updateProgress(progress)
          this.setState({ percent: percentOf(progress) })
        } else if (progress < 1) begin(progress)
      }),
      on('FOLIVOX_DOWNLOAD_FULL_EDITION', () =>
        this.setState({ downloading: true, startProgress: 0, percent: 0, error: false }),
      ),
      on('FOLIVOX_FULL_DOWNLOAD_FINISHED', () => finish(false)),
      on('FOLIVOX_NEWSPAPER_LOADED', end),
      on('ON_CONNECTIVITY_CHANGE', () => this.forceUpdate()),
      on('FOLIVOX_HR_DOWNLOAD_ERROR', () =>
        this.setState(({ error, downloading }) => (error || downloading ? null : { error: true })),
      ),
      on('FOLIVOX_HR_DOWNLOAD_SUCCESS', () =>
        this.setState(({ error }) => (error ? { error: false } : null)),
      ),
    ]
  }

  override componentWillUnmount(): void {
    for (const listener of this.#listeners) EventRegister.rm(listener)
  }

  /**
   * An error takes the press for its explanation and stays set, so pressing again explains again
   * until a success, a new download or an end clears it. During a download the press is swallowed;
   * only an idle button hands it to the base class.
   */
  override onPress(): void {
    const { error, downloading } = this.state
    if (error) CustomAlert.alert(strings('err_download_edition'), strings('offline_download_warning'))
    else if (!downloading) super.onPress()
  }

  protected override getStatus(): string | undefined {
    const { downloading, error, percent } = this.state
    // Undefined in just those cases in which getIcon draws no circle.
    return downloading && !error && NetworkUtils.isOnline() ? `${percent}%` : undefined
  }

  override getIcon() {
    const { item, text } = this.props
    const { error, downloading, startProgress } = this.state
    // Asked at each render and not kept in the state, which is why a change of connectivity must
    // force an update.
    const isOffline = !NetworkUtils.isOnline()
    if (downloading && !error && !isOffline) {
      return (
        // The button's name says it, too, and doesn't speak up while the reader is in a story.
        <View aria-hidden style={styles.middle}>
          <ProgressCircle
            ref={this.#circle}
            advanced
            startProgress={startProgress}
            spinnerColor={this.getForegroundColor()}
            spinnerSize={DOWNLOAD_SPINNER_SIZE}
            spinnerTextStyle={footerStyles.imageText}
            cssClasses={['folivox-icon', CLASS, OWN_CLASS, `${OWN_CLASS}-spinner`]}
          />
        </View>
      )
    }
    // Being offline warns even when nothing is being downloaded. An error outranks it, so with
    // both the icon is red and not orange.
    const isWarning = error || isOffline
    const warningColor = error ? colors.md_red_600 : colors.md_orange_600
    // The library belongs to the item's own icon, so it is left out when the warning icon takes
    // its place.
    return (
      <FolivoxIcon
        icon={isWarning ? ACTIONS.warning.icon : item.getIcon()}
        library={!isWarning && item.isLibraryIcon() && item.getIcon() ? item.getLibrary() : undefined}
        center={text === undefined}
        foregroundColor={isWarning ? warningColor : this.getForegroundColor()}
        // Else a theme would take the warning's colour away.
        cssIconClasses={isWarning ? ['folivox-icon'] : ICON_CLASSES}
      />
    )
  }
}

const styles = StyleSheet.create({ middle: { flex: 1, alignItems: 'center', justifyContent: 'center' } })
