/** The pictures of the panes' headers: 30 points large, in a ring. */
import { arrow, circle, dot, line, lineDrawing, type PackagedPicture } from './drawn'

/**
 * The ring has radius 14 and a pen 2 wide, so its outer edge is 15 from the middle and just
 * touches the frame. A larger radius would be cut off.
 */
const inCircle = (...elements: string[]): PackagedPicture =>
  lineDrawing([0, 0, 30, 30], circle(15, 15, 14) + elements.join(''))

/**
 * Unlike the three constants below, this is a finished element and not path data, since arrow may
 * have to add a transform. It must not be passed through line again.
 */
const BACK = arrow('M22 15H8M14 9l-6 6 6 6', 15)
/**
 * Path data to which the waves or the cross are appended. What follows has to begin with its own
 * M.
 */
const SPEAKER = 'M7 13v4h3l5 4V9l-5 4z'
/**
 * The letter ends at x = 17, which leaves the room from 18 to 24 for the plus or minus sign.
 */
const LETTER_A = 'M7 21l5-12 5 12M9 17h6'
/**
 * The lids only: one icon adds the pupil, the other a stroke across.
 */
const EYE = 'M6 15c2-3.5 5-5 9-5s7 1.5 9 5c-2 3.5-5 5-9 5s-7-1.5-9-5z'

/**
 * The elements are joined without anything between them, so each has to be a complete tag. In
 * backInBar the frame leaves 9 points around the ring: it begins at -9 and is 48 wide, so 15
 * remains the middle.
 */
export const circleIcons = {
  back: inCircle(BACK),
  /** The same among the buttons of a bar. */
  backInBar: lineDrawing([-9, -9, 48, 48], circle(15, 15, 14) + BACK),
  next: inCircle(arrow('M8 15h14M16 9l6 6-6 6', 15)),
  up: inCircle(line('M15 22V8M9 14l6-6 6 6')),
  carMode: inCircle(line('M9 14l2-5h8l2 5M7 14h16v5H7zM10 19v2M20 19v2')),
  accessibility: inCircle(dot(15, 7, 2), line('M8 11l7 1 7-1M15 12v5M15 16l-3 7M15 16l3 7')),
  close: inCircle(line('M10 10l10 10M20 10 10 20')),
  search: inCircle(circle(14, 14, 5), line('M18 18l4 4')),
  clearSearch: inCircle(circle(14, 14, 6), line('M18.5 18.5 22 22M12 12l4 4M16 12l-4 4')),
  share: inCircle(circle(19, 10, 2), circle(10, 15, 2), circle(19, 20, 2), line('M12 14l5-3M12 16l5 3')),
  expand: inCircle(line('M17 8h5v5M22 8l-5 5M13 22H8v-5M8 22l5-5')),
  collapse: inCircle(line('M17 8v5h5M17 13l5-5M13 22v-5H8M13 17l-5 5')),
  ttsOn: inCircle(line(`${SPEAKER}M19 12a5 5 0 0 1 0 6M22 9a9 9 0 0 1 0 12`)),
  ttsOff: inCircle(line(`${SPEAKER}M19 13l4 4M23 13l-4 4`)),
  toggleGraphic: inCircle(line('M7 9h16v12H7zM7 19l5-5 4 4 3-3 4 4')),
  toggleText: inCircle(line('M8 10h14M8 15h14M8 20h8')),
  fontIncrease: inCircle(line(`${LETTER_A}M21 10v6M18 13h6`)),
  fontDecrease: inCircle(line(`${LETTER_A}M18 13h6`)),
  graphIncrease: inCircle(circle(14, 14, 6), line('M18.5 18.5 22 22M14 11v6M11 14h6')),
  graphDecrease: inCircle(circle(14, 14, 6), line('M18.5 18.5 22 22M11 14h6')),
  zoomFitOut: inCircle(line('M13 8v5H8M22 13h-5V8M17 22v-5h5M8 17h5v5')),
  print: inCircle(line('M11 12V7h8v5M11 19H7v-7h16v7h-4M11 17h8v6h-8z')),
  translate: inCircle(line('M7 10h9M11 8v2M14 10c0 3-3 6-6 7M9 12c1 2 3 4 5 5M15 23l4-9 4 9M17 20h4')),
  eye: inCircle(line(EYE), circle(15, 15, 2)),
  eyeOff: inCircle(line(`${EYE}M8 22 22 8`)),
  shareFacebook: inCircle(line('M19 7h-1a3 3 0 0 0-3 3v13M11 15h7')),
  shareTwitter: inCircle(line('M7 20c7 3 14-1 14-8l2-3h-4a3.5 3.5 0 0 0-5 3c-3 0-5-1-6-3-1 4 0 6 2 8l-3 1z')),
  shareReddit: inCircle(
    '<ellipse cx="15" cy="17" rx="8" ry="5"/>',
    dot(12, 16.5),
    dot(18, 16.5),
    line('M15 12l1-4 3 1'),
  ),
  shareEmail: inCircle(line('M8 10h14v10H8zM8 11l7 5 7-5')),
}
