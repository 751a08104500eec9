/** The pictures of the bars' buttons: 24 points large, with the room around them that they need in a bar. */
import { arrow, circle, dot, line, lineDrawing, type PackagedPicture } from './drawn'

/**
 * The drawings use coordinates from 0 to 24. The frame begins at -8 and is 40 wide, so 8 points
 * stay free on each side and the middle, 12, is also that of the frame.
 */
const inBar = (...elements: string[]): PackagedPicture => lineDrawing([-8, -8, 40, 40], elements.join(''))

/**
 * Only the equator and one pair of meridians; the outer ring is a circle of its own.
 */
const GLOBE = 'M3 12h18M12 3c3 2.5 4 5.5 4 9s-1 6.5-4 9c-3-2.5-4-5.5-4-9s1-6.5 4-9z'
/**
 * The spine first, then both pages in one closed outline that starts and ends at the top of the
 * spine.
 */
const BOOK = 'M12 6v15M12 6c-2-1.5-5-2-10-2v14c5 0 8 1 10 3 2-2 5-3 10-3V4c-5 0-8 .5-10 2z'
/**
 * Only the toothed rim. The hub is added as a circle where the gear is used.
 */
const GEAR =
  'M10 2h4l.6 3 1.7 1 2.9-1 2 3.5-2.3 2v2l2.3 2-2 3.5-2.9-1-1.7 1-.6 3h-4l-.6-3-1.7-1-2.9 1-2-3.5 2.3-2v-2l-2.3-2 2-3.5 2.9 1 1.7-1z'

/**
 * The pictures are made once, when the module loads, and the arrows for prev and next take the
 * reading direction of that moment. Turned round, the arrow's start at x = 16 lies at 2 * 12 - 16
 * = 8.
 */
export const barIcons = {
  language: inBar(circle(12, 12, 9), line(GLOBE)),
  more: inBar(dot(4, 12, 2), dot(12, 12, 2), dot(20, 12, 2)),
  rss: inBar(dot(5, 19, 2), line('M4 11a9 9 0 0 1 9 9M4 4a16 16 0 0 1 16 16')),
  thumbnail: inBar(line('M3 2h7v8H3zM14 2h7v8h-7zM3 14h7v8H3zM14 14h7v8h-7z')),
  browse: inBar(line(BOOK)),
  read: inBar(line('M4 2h16v20H4zM8 7h8M8 12h8M8 17h4')),
  index: inBar(dot(3, 5), dot(3, 12), dot(3, 19), line('M8 5h14M8 12h14M8 19h14')),
  accessibility: inBar(dot(12, 3, 2.5), line('M4 8l8 1 8-1M12 9v6M12 14l-4 8M12 14l4 8')),
  search: inBar(circle(10, 10, 7), line('M15 15l7 7')),
  supplements: inBar(line('M12 2 2 7l10 5 10-5zM2 12l10 5 10-5M2 17l10 5 10-5')),
  /** The day of the issue stands in it. */
  calendar: lineDrawing([0, 0, 48, 40], line('M2 8h44v26H2zM2 13h44M13 5v4M35 5v4')),
  contact: inBar(line('M2 5h20v14H2zM2 6l10 8 10-8')),
  login: inBar(circle(12, 7, 5), line('M2 22c0-4 4-7 10-7s10 3 10 7')),
  settings: inBar(circle(12, 12, 3), line(GEAR)),
  help: inBar(circle(12, 12, 10), line('M9 9.5a3 3 0 1 1 4.5 2.6c-1 .6-1.5 1.1-1.5 1.9'), dot(12, 17.5)),
  store: inBar(line('M4 2h16l2 7a3.3 3.3 0 0 1-6.6 0 3.3 3.3 0 0 1-6.8 0A3.3 3.3 0 0 1 2 9zM4 14v8h16v-8')),
  archive: inBar(line('M2 3h20v5H2zM4 8v13h16V8M10 13h4')),
  carMode: inBar(line('M4 11l2-7h12l2 7M2 11h20v8H2zM5 19v2M19 19v2'), dot(6, 15), dot(18, 15)),
  download: inBar(line('M12 2v13M6 9l6 6 6-6M2 17v5h20v-5')),
  fit: inBar(line('M2 8V2h6M16 2h6v6M22 16v6h-6M8 22H2v-6')),
  unfit: inBar(line('M8 2v6H2M22 8h-6V2M16 22v-6h6M2 16h6v6')),
  up: inBar(line('M3 16l9-9 9 9')),
  prev: inBar(arrow('M16 3l-9 9 9 9', 12)),
  next: inBar(arrow('M8 3l9 9-9 9', 12)),
  share: inBar(circle(18, 5, 3), circle(6, 12, 3), circle(18, 19, 3), line('M9 10.5l6-4M9 13.5l6 4')),
  /** Also serves as a small badge. */
  warning: lineDrawing([-6, -6, 36, 36], `${line('M12 2 1 21h22zM12 9v5')}${dot(12, 17.5)}`),
}
