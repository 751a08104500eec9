/** The town in which to look: the paper's, the one where the reader is, or one that he names. Who searches asks for its value. */
import { Component } from 'react'
import { StyleSheet, Switch, View } from 'react-native'
import type { PositionRecord } from '../../../../host/position/Position'
import { LoadingOverlay } from '../../../../lib/core/LoadingOverlay'
import { strings } from '../../../../lib/core/Services'
import { Toast } from '../../../../lib/core/Toast'
import { LocationPermission } from '../../../../lib/user/LocationPermission'
import { colors } from '../../../../lib/utils/colors'
import { LocationMgr } from '../../../../lib/utils/LocationMgr'
import { PromiseTimeout } from '../../../../lib/utils/PromiseTimeout'
import {
  type City,
  type Coordinate,
  getCities,
  getClosestCities,
  nameOfCity,
  placeOfPaper,
} from '../../../../lib/verticals/shared/cities'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { FontText } from '../../../shared/css/FontText'
import { CityModal } from './CityModal'
import { BORDER_RADIUS, BORDER_WIDTH, filterStyles, LINE_HEIGHT, MARGIN } from './filterStyles'

type FilterLocationProps = {
  /** Where to look at first, in place of the paper's own place. */
  latitude?: Coordinate
  longitude?: Coordinate
  /** Begins where the reader is. */
  useLocation?: boolean
  hint?: string
  borderColor: string
  /** Without a town, what the reader has typed is searched for as well. */
  takesWords?: boolean
  /** The reader no longer wants the place where he is. */
  onDisableSwitch?: () => void
}

type State = { input: string; switchValue: boolean; suggestions: readonly City[]; isOpen: boolean }

/** Milliseconds for which a search waits for the device's position. */
const PATIENCE = 10_000
const LOOKUP = 'town where the reader is'

/** Shorter words fit too many towns. */
const LEAST_LETTERS = 3

export class FilterLocation extends Component<FilterLocationProps, State> {
  override state: State = {
    input: '',
    switchValue: this.props.useLocation ?? false,
    suggestions: [],
    isOpen: false,
  }
  #selected: City = this.#defaultPlace()
  /** Rises with each question and choice: an answer counts only as long as there is no newer one. */
  #question = 0
  readonly #position = new LocationMgr()
  /** Until the town where the reader is is known, can't be, or is no longer wanted. */
  #lookup?: { ended: Promise<void>; end(): void }

  override componentDidMount(): void {
    void this._initDefaultCity()
    if (this.state.switchValue) void this._manageLocation()
  }

  override componentWillUnmount(): void {
    this.#question++
    this.#leavePosition()
  }

  /** Who searches where he is doesn't want what is around the paper. */
  async untilKnown(): Promise<void> {
    if (!this.#lookup) return
    LoadingOverlay.show(LOOKUP)
    await PromiseTimeout(this.#lookup.ended, PATIENCE).catch(() => this.#endLookup())
    LoadingOverlay.hide(LOOKUP)
  }

  getValue() {
    const { input, switchValue: useLocation } = this.state
    const { city, state, zip, lat: latitude, lon: longitude } = this.#selected
    return { input, city, state, zip, latitude, longitude, useLocation }
  }

  #defaultPlace(): City {
    const { latitude: lat, longitude: lon } = this.props
    return lat && lon ? { lat, lon } : placeOfPaper()
  }

  /** The town at the place that is held. It doesn't turn off what the reader has turned on meanwhile. */
  async _initDefaultCity(): Promise<void> {
    const question = ++this.#question
    const [nearest] = await getClosestCities(this.#selected)
    if (nearest && question === this.#question) this.#hold(nearest)
  }

  #hold(city: City): void {
    this.#selected = city
    this.setState({ input: nameOfCity(city), suggestions: [] })
  }

  async _manageLocation(): Promise<void> {
    const lookup = this.#beginLookup()
    await LocationPermission.ask()
    if (!this.state.switchValue) return
    const take = (at: PositionRecord) => {
      // Once is enough: a walk shall not change the search.
      this.#position.unWatch()
      void this._onLocationChange(at).finally(() => this.#endLookup(lookup))
    }
    this.#position.watchPosition(take, undefined, () => this.#endLookup(lookup))
  }

  #beginLookup() {
    this.#endLookup()
    let end = () => {}
    const ended = new Promise<void>(resolve => {
      end = resolve
    })
    this.#lookup = { ended, end }
    return this.#lookup
  }

  #endLookup(lookup = this.#lookup): void {
    lookup?.end()
    if (lookup === this.#lookup) this.#lookup = undefined
  }

  #leavePosition(): void {
    this.#position.unWatch()
    this.#endLookup()
  }

  async _onLocationChange({ coords }: PositionRecord): Promise<void> {
    const question = ++this.#question
    const [nearest] = await getClosestCities({ lat: coords.latitude, lon: coords.longitude })
    if (question !== this.#question) return
    if (nearest) return this.#hold(nearest)
    Toast.show(strings('msg_zip_not_found'))
    this._updateSwitch(false)
  }

  readonly _onSwitchChange = (isOn: boolean): void => {
    this._updateSwitch(isOn)
    if (isOn) void this._manageLocation()
  }

  _updateSwitch(switchValue: boolean): void {
    // The state is there when the position comes, however soon that is.
    this.state = { ...this.state, switchValue }
    this.setState({ switchValue, suggestions: [] })
    if (switchValue) return
    this.#leavePosition()
    this.#selected = this.#defaultPlace()
    void this._initDefaultCity()
    this.props.onDisableSwitch?.()
  }

  /** Until the reader picks a town, the one before stays. */
  readonly _onTextChange = async (input: string): Promise<void> => {
    const question = ++this.#question
    this.#leavePosition()
    this.setState({ input, switchValue: false, suggestions: [] })
    if (input.length < LEAST_LETTERS) return
    const suggestions = await getCities({ wording: input })
    if (question === this.#question) this.setState({ suggestions })
  }

  readonly _onSelectItem = (city: City): void => {
    this.#question++
    this.#leavePosition()
    this.#hold(city)
    this.setState({ switchValue: false, isOpen: false })
  }

  /** The field says where the search will look. */
  readonly _onClose = (): void => {
    this.setState({ isOpen: false })
    // The place where the reader is may still be looked up.
    if (this.state.switchValue) return
    this.#question++
    const town = nameOfCity(this.#selected)
    const words = this.props.takesWords ? this.state.input : ''
    this.setState({ input: town || words, suggestions: [] })
    if (!town && !words) void this._initDefaultCity()
  }

  override render() {
    const { hint = strings('filter_text'), borderColor } = this.props
    const { input, switchValue, suggestions, isOpen } = this.state
    const label = strings('my_location')
    return (
      <View style={[styles.box, { borderColor }]}>
        <View style={[styles.row, { backgroundColor: borderColor }]}>
          <FontText style={filterStyles.buttonText}>{label}</FontText>
          <Switch aria-label={label} value={switchValue} onValueChange={this._onSwitchChange} />
        </View>
        <VelmoraButton
          aria-label={[hint, input].filter(Boolean).join(': ')}
          onPress={() => this.setState({ isOpen: true })}
          style={styles.field}
        >
          <FontText style={{ fontSize: 16, color: input ? colors.black : colors.grey400 }}>
            {input || hint}
          </FontText>
        </VelmoraButton>
        <CityModal
          {...{ isOpen, hint, borderColor, input, suggestions }}
          onChangeText={this._onTextChange}
          onSelect={this._onSelectItem}
          onClose={this._onClose}
        />
      </View>
    )
  }
}

const styles = StyleSheet.create({
  box: {
    borderWidth: BORDER_WIDTH,
    borderRadius: BORDER_RADIUS,
    marginTop: MARGIN,
    marginHorizontal: MARGIN,
    overflow: 'hidden',
  },
  row: {
    minHeight: LINE_HEIGHT,
    paddingHorizontal: MARGIN,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  field: { minHeight: LINE_HEIGHT, padding: 5, justifyContent: 'center', backgroundColor: colors.white },
})
