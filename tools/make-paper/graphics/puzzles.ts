/** The puzzle page. The crossword's clues are numbered here, so that they always fit the grid. */
import { blob, box, dot, group, INK, line, oval, shape, times } from '../drawing/brush.ts'
import { label } from './label.ts'

/**
 * x and y are the column and row of the first letter, counted from 0 at the top left. A word
 * without down runs across.
 */
type Word = { word: string; clue: string; x: number; y: number; down?: true }

const GRID = 13

/**
 * Crossing words must agree on the letter they share, as ANCHOR and CABIN do with the C at column
 * 2, row 2. Letters are not compared below, so that is up to this list. A word must also end by
 * column 12, or its cells would run on into the next row.
 */
const WORDS: Word[] = [
  { word: 'TIDE', clue: 'It comes twice a day and stays for nobody', x: 0, y: 0 },
  { word: 'HERRING', clue: 'Fish in the market, or a red one', x: 5, y: 0 },
  { word: 'ANCHOR', clue: 'It goes down so that you can stay', x: 0, y: 2 },
  { word: 'ROPE', clue: 'It grows shorter as it is made', x: 4, y: 4 },
  { word: 'DECK', clue: 'Floor, or fifty-two cards', x: 9, y: 5 },
  { word: 'LANTERN', clue: 'Light to carry', x: 0, y: 6 },
  { word: 'SAND', clue: 'It gets into everything at a picnic', x: 8, y: 7 },
  { word: 'REEF', clue: 'Coral, or less sail', x: 3, y: 8 },
  { word: 'OTTER', clue: 'It plays for a living, in the river', x: 8, y: 9 },
  { word: 'HULL', clue: 'The part that should stay dry inside', x: 1, y: 10 },
  { word: 'CRAB', clue: 'It is never straightforward', x: 5, y: 11 },
  { word: 'BARGE', clue: 'Slow boat, or to push in', x: 0, y: 12 },
  { word: 'TEA', clue: 'Served at high water, and at low', x: 0, y: 0, down: true },
  { word: 'HARBOUR', clue: 'Where ships come home', x: 5, y: 0, down: true },
  { word: 'RUDDER', clue: 'It has the last word on direction', x: 7, y: 0, down: true },
  { word: 'ISLAND', clue: 'Land that keeps to itself', x: 9, y: 0, down: true },
  { word: 'GULL', clue: 'Bird with a taste for cables', x: 11, y: 0, down: true },
  { word: 'CABIN', clue: 'Small room with a moving view', x: 2, y: 2, down: true },
  { word: 'PILOT', clue: 'He knows where the rocks are', x: 0, y: 4, down: true },
  { word: 'COD', clue: 'Fish for Fridays', x: 11, y: 5, down: true },
  { word: 'TAR', clue: 'Sailor, and what he smells of', x: 3, y: 6, down: true },
  { word: 'NET', clue: 'Holes, tied together', x: 10, y: 7, down: true },
  { word: 'EEL', clue: 'Long swimmer, hard to count', x: 4, y: 8, down: true },
  { word: 'FERRY', clue: 'Boat that never gets away', x: 6, y: 8, down: true },
  { word: 'ROW', clue: 'Move a boat, or have words', x: 12, y: 9, down: true },
  { word: 'LOG', clue: 'Diary of a ship', x: 3, y: 10, down: true },
]

/**
 * Cells are counted row by row: ROPE at column 4, row 4 is 4 * 13 + 4 = 56.
 */
const place = ({ x, y }: Word) => y * GRID + x
/**
 * The set merges words that begin in the same cell, so TIDE and TEA share a number. Without the
 * compare function the cells would be sorted as text, 26 before 5.
 */
const starts = [...new Set(WORDS.map(place))].sort((a, b) => a - b)
/**
 * ANCHOR starts in cell 26, the sixth start after 0, 5, 7, 9 and 11, so it gets number 6.
 */
const numberOf = (word: Word) => starts.indexOf(place(word)) + 1

export function crosswordClues(down: boolean): string[] {
  // filter makes a new array, so the sort leaves WORDS in its own order.
  return WORDS.filter(word => Boolean(word.down) === down)
    .sort((a, b) => numberOf(a) - numberOf(b))
    .map(word => `**${numberOf(word)}** ${word.clue} (${word.word.length})`)
}

export function crossword(width: number, height: number): string {
  const size = Math.min(width, height) / GRID
  const [left, top] = [(width - size * GRID) / 2, (height - size * GRID) / 2]
  // A letter where two words cross gives the same cell twice; the set keeps it once. The fourth
  // letter of CABIN is (2 + 3) * 13 + 2 = 67.
  const cells = new Set(
    WORDS.flatMap(({ word, x, y, down }) =>
      Array.from(word, (_, i) => (y + (down ? i : 0)) * GRID + x + (down ? 0 : i)),
    ),
  )
  // The black square comes first and white cells are laid over it, so what no word covers stays
  // black.
  return (
    box(left, top, size * GRID, size * GRID, INK.black) +
    [...cells]
      .map(cell => {
        // Undoes the cell number: 67 is column 67 % 13 = 2 and row 5.
        const [x, y] = [left + (cell % GRID) * size, top + Math.floor(cell / GRID) * size]
        // A cell where no word starts gives -1 + 1 = 0, which counts as false below and leaves out
        // the label.
        const number = starts.indexOf(cell) + 1
        // White is drawn 0.8 short on the four sides, which leaves a black line of 1.6 between
        // neighbours.
        return (
          box(x + 0.8, y + 0.8, size - 1.6, size - 1.6, INK.white) +
          (number ? label(x + 3, y + size * 0.34, String(number), size * 0.3) : '')
        )
      })
      .join('')
  )
}

/**
 * Nine rows of nine figures, one after another; 0 is an empty cell. Figure i stands in column i %
 * 9 and row floor(i / 9).
 */
const SUDOKU = '700409100010030600600500300002000403090000060806000700007004001004090070008107002'

export function sudoku(width: number, height: number): string {
  const size = Math.min(width, height) / 9
  const left = (width - size * 9) / 2
  return (
    box(left, 0, size * 9, size * 9, INK.white) +
    times(10, i => {
      const thick = i % 3 ? 1 : 3
      const at = Math.min(size * 9 - 1, Math.max(1, i * size))
      return (
        line(
          [
            [left + at, 1],
            [left + at, size * 9 - 1],
          ],
          INK.black,
          thick,
        ) +
        line(
          [
            [left + 1, at],
            [left + size * 9 - 1, at],
          ],
          INK.black,
          thick,
        )
      )
    }) +
    Array.from(SUDOKU, (figure, i) =>
      figure === '0'
        ? ''
        : label(left + ((i % 9) + 0.5) * size, (Math.floor(i / 9) + 0.72) * size, figure, size * 0.62, {
            anchor: 'middle',
          }),
    ).join('')
  )
}

/**
 * The ring needs eight letters: wordWheel sets them an eighth of a turn apart, clockwise from the
 * top.
 */
const WHEEL = { middle: 'I', ring: 'RKSWPHCE' }

export function wordWheel(width: number, height: number, accent: string): string {
  // The 3 leaves room for the outer half of the rim's stroke, 1.25 wide.
  const [x, y, radius] = [width / 2, height / 2, Math.min(width, height) / 2 - 3]
  // Order matters: the coloured hub covers the point where the spokes meet, and the letters go on
  // last. 0.7854 is an eighth of a turn in radians; sine for x and minus cosine for y make angle 0
  // point up. The added 0.5 puts the spokes halfway between letters.
  return (
    dot(x, y, radius, INK.white, `stroke="${INK.black}" stroke-width="2.5"`) +
    times(8, i =>
      line(
        [
          [x, y],
          [x + Math.sin((i + 0.5) * 0.7854) * radius, y - Math.cos((i + 0.5) * 0.7854) * radius],
        ],
        INK.black,
        1.5,
      ),
    ) +
    dot(x, y, radius * 0.36, accent) +
    label(x, y + radius * 0.13, WHEEL.middle, radius * 0.38, {
      face: 'sansBold',
      anchor: 'middle',
      color: INK.white,
    }) +
    Array.from(WHEEL.ring, (letter, i) =>
      label(
        x + Math.sin(i * 0.7854) * radius * 0.69,
        y - Math.cos(i * 0.7854) * radius * 0.69 + radius * 0.11,
        letter,
        radius * 0.32,
        { face: 'sansBold', anchor: 'middle' },
      ),
    ).join('')
  )
}

/**
 * Men are drawn about the point 0, 0 in parts of their scale, with y growing downwards. The stem
 * reaches up to -0.04, a little past the -0.02 where the king's and queen's upper parts begin, so
 * that they overlap.
 */
const foot = (fill: string) =>
  shape(
    [
      [-0.3, 0.38],
      [0.3, 0.38],
      [0.24, 0.26],
      [-0.24, 0.26],
    ],
    fill,
  ) +
  blob(
    [
      [-0.17, 0.27],
      [-0.09, -0.04],
      [0.09, -0.04],
      [0.17, 0.27],
    ],
    fill,
  )
/**
 * The fill is a parameter because chess draws a white man twice, in black and in white. The keys
 * are also the names that POSITION may use.
 */
const MEN = {
  king: (fill: string) =>
    foot(fill) +
    shape(
      [
        [-0.2, -0.02],
        [-0.15, -0.22],
        [0.15, -0.22],
        [0.2, -0.02],
      ],
      fill,
    ) +
    box(-0.03, -0.42, 0.06, 0.2, fill) +
    box(-0.09, -0.36, 0.18, 0.055, fill),
  queen: (fill: string) =>
    foot(fill) +
    shape(
      [
        [-0.17, -0.02],
        [-0.25, -0.3],
        [-0.1, -0.17],
        [0, -0.36],
        [0.1, -0.17],
        [0.25, -0.3],
        [0.17, -0.02],
      ],
      fill,
    ) +
    dot(0, -0.39, 0.045, fill),
  bishop: (fill: string) => foot(fill) + oval(0, -0.17, 0.12, 0.17, fill) + dot(0, -0.37, 0.04, fill),
  // Has a base of its own, slightly narrower than foot, because neck and head are one outline.
  knight: (fill: string) =>
    shape(
      [
        [-0.28, 0.38],
        [0.28, 0.38],
        [0.22, 0.26],
        [-0.22, 0.26],
      ],
      fill,
    ) +
    blob(
      [
        [-0.17, 0.27],
        [-0.1, 0],
        [-0.27, 0.05],
        [-0.3, -0.07],
        [-0.08, -0.3],
        [0.02, -0.38],
        [0.2, -0.16],
        [0.2, 0.27],
      ],
      fill,
    ),
  pawn: (fill: string) => foot(fill) + dot(0, -0.1, 0.13, fill),
}

/**
 * File and rank count from 0 at a and 1, so 5, 2 is the square f3.
 */
const POSITION: [man: keyof typeof MEN, isWhite: boolean, file: number, rank: number][] = [
  ['king', true, 5, 2],
  ['queen', true, 4, 7],
  ['bishop', true, 2, 3],
  ['knight', true, 0, 3],
  ['king', false, 2, 0],
  ['pawn', false, 7, 3],
]

export function chess(width: number, height: number): string {
  // Eight squares and half a square below them for the file letters: a height of 340 gives squares
  // of 40 and a baseline at 336.
  const size = Math.min(width, height) / 8.5
  const left = (width - size * 8) / 2
  return (
    times(64, i =>
      box(
        left + (i % 8) * size,
        Math.floor(i / 8) * size,
        size,
        size,
        (i + Math.floor(i / 8)) % 2 ? '#b9a98c' : '#f1e9d8',
      ),
    ) +
    POSITION.map(([man, isWhite, file, rank]) => {
      // Ranks count upwards but y grows downwards, hence the subtraction: rank 2 with squares of
      // 40 has its middle at 5.5 * 40 = 220.
      const [x, y] = [left + (file + 0.5) * size, (7.5 - rank) * size]
      // A white man is a black one with a smaller white copy on top, and what shows around the
      // copy is his outline.
      return (
        group(x, y, size * 1.12, MEN[man](INK.black)) +
        (isWhite ? group(x, y + size * 0.01, size * 0.9, MEN[man](INK.white)) : '')
      )
    }).join('') +
    Array.from('abcdefgh', (file, i) =>
      label(left + (i + 0.5) * size, size * 8.4, file, size * 0.3, { anchor: 'middle' }),
    ).join('')
  )
}
