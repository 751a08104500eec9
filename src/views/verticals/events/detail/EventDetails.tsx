/** An event's page: each section is there when the service says something about it. */
import { type ReactNode, useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { Type } from '../../../../lib/style/fonts'
import { colors } from '../../../../lib/utils/colors'
import { VelmoraPlatformUtils } from '../../../../lib/utils/VelmoraPlatformUtils'
import { getNextDates } from '../../../../lib/verticals/events/eventDates'
import { getEventMap, getMapsLink } from '../../../../lib/verticals/events/eventMaps'
import type { EventRecord } from '../../../../lib/verticals/events/eventRecords'
import { getEventColor } from '../../../../lib/verticals/shared/services'
import { getVerticalsConfig } from '../../../../lib/verticals/VerticalsConfig'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import { tellScreen } from '../../../shared/screen/tellScreen'
import { VelmoraScrollView } from '../../../shared/scroll/VelmoraScrollView'
import { FavoriteIcons } from '../../shared/FavoriteIcons'
import { Link, TextWithLinks } from './TextWithLinks'

/**
 * Everything comes from EventDetailScreen, which draws this just when it has an event.
 */
type EventDetailsProps = {
  event: EventRecord
  portal: string
  isVirtual: boolean
  /** It is shown as the reader has kept it, and may have other dates by now. */
  isLoading: boolean
}

/**
 * The order here is the order on the page. `as const` keeps the exact names, so that they can be
 * used as keys of a contact.
 */
const CONTACTS = ['organization', 'name', 'email', 'phone'] as const

/**
 * Works out first what there is to show, as lists and optional values, and then lets each section
 * appear or not by whether its own is empty. The favourite icons stand outside the scroll view, so
 * they stay in place while the page moves.
 */
export function EventDetails({ event, portal, isVirtual, isLoading }: EventDetailsProps) {
  Css.use()
  // Told again when the name changes, as it may when the service's record replaces the kept one.
  useEffect(() => tellScreen(event.name), [event.name])
  // A missing contact becomes an empty object, so that the lookup by key below needs no check of
  // its own.
  const { name, primaryImage, location, description, categories, contact = {}, media, isGone = false } = event
  const color = getEventColor()
  const dates = getNextDates(event)
  // Just the first link counts. With no links the empty object makes both values undefined.
  const { name: linkName, linkUrl } = event.links[0] ?? {}
  // A link needs both a name and an address. With one of them missing, a virtual event says that
  // it has no web site, and the section for more information is left out.
  const link = linkName && linkUrl ? { name: linkName, url: linkUrl } : undefined
  // An empty list in place of a missing or empty value vanishes in flatMap: name 'Ann', email ''
  // and phone '555' give ['Ann', '555'].
  const contacts = CONTACTS.flatMap(key => contact[key] || [])
  const { locationName, address, city, state } = location ?? {}
  // City and state appear together or not at all. 'Town Hall' without an address, in 'Reno' and
  // 'NV', gives ['Town Hall', 'Reno, NV'].
  const places = [locationName, address, city && state && `${city}, ${state}`].filter(isThere)
  // At most one of the first three sections shows: the note that the event is gone comes before
  // all dates, and the loading text appears only while there are no dates. If loading ends without
  // dates, none of them is there. The first of several dates is bold, a single one is not. In the
  // description each line break is doubled, which leaves an empty line between paragraphs.
  return (
    <View style={[styles.full, { backgroundColor: Css.getDefaultBackgroundColor() }]}>
      <VelmoraScrollView showsVerticalScrollIndicator={false}>
        {primaryImage?.largeImageUrl && (
          <ImageComponent source={primaryImage.largeImageUrl} resizeMode="cover" style={styles.picture} />
        )}
        <View role="heading" style={[styles.title, { backgroundColor: color }]}>
          <FontText type={Type.bold} style={styles.name}>
            {name}
          </FontText>
        </View>
        <View style={styles.sections}>
          <Section isShown={isGone}>
            <Line type={Type.bold}>{strings('msg_event_gone')}</Line>
          </Section>
          <Section isShown={isLoading && !isGone && dates.length === 0}>
            <Line>{strings('loading')}</Line>
          </Section>
          <Section isShown={!isGone && dates.length > 0}>
            {dates.map((date, index) => (
              <Line key={date} type={index === 0 && dates.length > 1 ? Type.bold : Type.regular}>
                {date}
              </Line>
            ))}
          </Section>
          <Section isShown={places.length > 0} title={strings('str_location')}>
            {places.map(line => (
              <Line key={line}>{line}</Line>
            ))}
          </Section>
          <Section isShown={isVirtual} title={strings('str_virtual_event')}>
            {link ? <Link url={link.url}>{link.url}</Link> : <Line>{strings('str_no_web_site')}</Line>}
          </Section>
          <Section title={strings('str_price')}>
            <Line>{priceText(event)}</Line>
          </Section>
          <Section isShown={description !== ''} title={strings('str_description')}>
            <TextWithLinks>{description.replaceAll('\n', '\n\n')}</TextWithLinks>
          </Section>
          <Section isShown={categories.length > 0} title={`${strings('categories')}:`}>
            <Line>{categories.map(({ name }) => name).join(', ')}</Line>
          </Section>
          <Section isShown={contacts.length > 0} title={strings('str_contact_info')}>
            {contacts.map(text => (
              <TextWithLinks key={text}>{text}</TextWithLinks>
            ))}
          </Section>
          <Section isShown={media.length > 0} title={strings('str_media')}>
            {media.map(url => (
              <Link key={url} url={url}>
                {url}
              </Link>
            ))}
          </Section>
          <Section isShown={!!link} title={strings('str_more_info')}>
            {link && <Link url={link.url}>{link.name}</Link>}
          </Section>
        </View>
        {location && <EventMap event={event} location={location} />}
      </VelmoraScrollView>
      <FavoriteIcons
        border
        item={event}
        idKey="eventId"
        manager={getVerticalsConfig().getEvents()}
        color={color}
        link={{ text: name, url: strings('share_event_url', { portal, id: event.eventId }) }}
        style={styles.icons}
      />
    </View>
  )
}

/**
 * Drops undefined as well as the empty text that `city && state && …` yields for an empty city.
 */
const isThere = (text?: string) => !!text

/**
 * Without isShown a section is there, as the price is: priceText has words for each case.
 */
type SectionProps = { isShown?: boolean; title?: string; children: ReactNode }

/**
 * The caller builds the children before isShown is looked at, so they must cope with missing
 * values even in a hidden section. That is why the link is checked once more inside its own.
 */
function Section({ isShown = true, title, children }: SectionProps) {
  // Null rather than an empty view, which would still get the gap of 15 between sections.
  if (!isShown) return null
  return (
    <View style={styles.section}>
      {title && <Line type={Type.bold}>{title}</Line>}
      {children}
    </View>
  )
}

/**
 * Takes plain text and draws nothing for an empty one, so callers need not check.
 */
function Line({ type, children }: { type?: Type; children?: string }) {
  if (!children) return null
  return (
    <FontText type={type} style={[styles.text, { color: Css.getDefaultForegroundColor() }]}>
      {children}
    </FontText>
  )
}

/** Leads into the maps of the device. */
function EventMap({
  event,
  location,
}: {
  event: EventRecord
  /**
   * Never missing here: the page draws the map only for an event with a location.
   */
  location: NonNullable<EventRecord['location']>
}) {
  // Without both coordinates no map is asked for, and an empty address for the picture hides the
  // whole button, link included.
  const picture = location.latitude && location.longitude ? getEventMap(location) : ''
  if (!picture) return null
  return (
    <VelmoraButton
      role="link"
      aria-label={strings('toggle_map')}
      onPress={() => void VelmoraPlatformUtils.openURL(getMapsLink(event))}
    >
      <ImageComponent source={picture} resizeMode="cover" style={styles.picture} />
    </VelmoraButton>
  )
}

/**
 * Needs no more of an event than its price. Free comes first, whatever the two bounds say.
 */
export function priceText({ price }: Pick<EventRecord, 'price'>): string {
  const { free, lowerPrice: low, upperPrice: high } = price
  if (free) return strings('str_free')
  // Both bounds are needed: a lower price alone counts as not available.
  if (!low || !high) return strings('str_not_available')
  // Equal bounds give one price: 10 and 10 become $10, while 5 and 20 become $5 - $20.
  return low === high ? `$${low}` : `$${low} - $${high}`
}

/**
 * The event's picture and the map share one style, so a change of its height changes both.
 */
const styles = StyleSheet.create({
  full: { flex: 1 },
  picture: { width: '100%', height: 300 },
  title: { minHeight: 50, padding: 10, alignItems: 'center', justifyContent: 'center' },
  name: { fontSize: 16, textAlign: 'center', color: colors.white },
  sections: { padding: 15, gap: 15 },
  section: { gap: 3 },
  text: { fontSize: 14 },
  icons: { top: 25, end: 10, bottom: undefined },
})
