/** Pictures of the news pages: the harbour, the town, the country. */

import { camel, dog, sheep } from '../drawing/animals.ts'
import {
  blob,
  box,
  curve,
  dot,
  glow,
  INK,
  line,
  oval,
  type Picture,
  pane,
  randomFrom,
  shaded,
  shape,
  times,
} from '../drawing/brush.ts'
import { bridgeLeaf, church, house, lampPost, lighthouseTower, street } from '../drawing/buildings.ts'
import { crowd, POSES, person, portrait, SKINS } from '../drawing/people.ts'
import { birds, cloud, hills, peaks, pine, roundTree, sky, stars, sun, water } from '../drawing/scenery.ts'
import { bookPile, bookRow, cheeses, loaf, marrow } from '../drawing/things.ts'
import { barge, bicycle, bus, rowingBoat, sailingBoat, swan, train } from '../drawing/vehicles.ts'

/**
 * Composes larger scenes from shared drawing helpers and returns each as one string of markup for
 * the given width and height. A sky comes first and the rest is joined on with +, later pieces
 * covering earlier ones, so moving a term changes what stands in front. Many scenes fix one level
 * first, such as the sea or the ground, and measure the rest from it, so things move together when
 * it changes. The entries keep no state between calls; the two that draw random numbers themselves
 * make a new generator on each call. The satisfies clause checks them against Picture without
 * losing the key names.
 */
export const townPictures = {
  // Shows two raised bridge halves facing each other over busy water.
  liftBridge(w, h) {
    const sea = h * 0.62
    // The bound of 0.26 w keeps the two halves, which stand 0.5 w apart, from growing too large in
    // a narrow picture. At 800 by 400 the height decides, with 192 against 208.
    const size = Math.min(h * 0.48, w * 0.26)
    // The boats and the swan are drawn from the horizon forwards, at 0.05, 0.16, 0.2, 0.27 and 0.3
    // h below it, so nearer ones overlap farther ones. The rowing boats also grow on the way, from
    // 0.2 to 0.27 h; a new one should fit both orders. The last argument of bridgeLeaf, 1 or -1,
    // sets which way a half faces.
    return (
      sky(w, h, '#e8a65a', '#f1cf9a', '#dfe3d3') +
      sun(w * 0.5, sea - h * 0.06, h * 0.07, INK.white) +
      cloud(w * 0.2, h * 0.14, h * 0.12, INK.cream) +
      cloud(w * 0.8, h * 0.22, h * 0.1, INK.cream, 0.7) +
      street(-20, sea, w * 0.3, h * 0.2, 3) +
      street(w * 0.72, sea, w * 0.32, h * 0.2, 9) +
      water(w, h, sea, ['#cf9a62', INK.sea, INK.navy], 2) +
      box(-10, sea - 2, w * 0.24, h * 0.06, INK.slate) +
      box(w * 0.78, sea - 2, w * 0.3, h * 0.06, INK.slate) +
      crowd(8, sea, w * 0.17, h * 0.085, 11, 5) +
      crowd(w * 0.84, sea, w * 0.15, h * 0.085, 10, 8) +
      bridgeLeaf(w * 0.25, sea, size, 1) +
      bridgeLeaf(w * 0.75, sea, size, -1) +
      barge(w * 0.52, sea + h * 0.05, w * 0.09) +
      rowingBoat(w * 0.36, sea + h * 0.16, h * 0.2, INK.rust, 2, 3) +
      swan(w * 0.62, sea + h * 0.2, h * 0.19) +
      rowingBoat(w * 0.84, sea + h * 0.27, h * 0.25, INK.leaf, 3, 6) +
      rowingBoat(w * 0.13, sea + h * 0.3, h * 0.27, INK.gold, 4, 12) +
      birds(w * 0.5, h * 0.2, h * 0.035, 7, INK.white, 4)
    )
  },

  // A dark workshop with glowing metal on the left, a row of wheels above and a worker who holds a
  // toothed wheel.
  foundry(w, h) {
    // Draws a toothed wheel centred on x, y. The body comes after the teeth and covers their inner
    // ends, which start at 0.9 r under a disc of 0.95 r. The opening is painted in the night
    // colour rather than cut out, so it looks dark on any background, and the spokes and hub go
    // over it.
    const teeth = (x: number, y: number, r: number, color: string, missing = 0) =>
      times(18 - missing, i => {
        // Still divided by 18 when teeth are missing, so the others keep their places and the gap
        // stays in one piece. With 3 missing, the slots at 300, 320 and 340 degrees are empty,
        // which is the upper right.
        const angle = (i / 18) * Math.PI * 2
        return line(
          [
            [x + Math.cos(angle) * r * 0.9, y + Math.sin(angle) * r * 0.9],
            [x + Math.cos(angle) * r * 1.12, y + Math.sin(angle) * r * 1.12],
          ],
          color,
          r * 0.17,
        )
      }) +
      dot(x, y, r * 0.95, color) +
      dot(x, y, r * 0.62, INK.night) +
      times(3, i =>
        line(
          [
            [x + Math.cos(i * 2.09) * r * 0.8, y + Math.sin(i * 2.09) * r * 0.8],
            [x, y],
          ],
          color,
          r * 0.2,
        ),
      ) +
      dot(x, y, r * 0.26, color) +
      dot(x, y, r * 0.1, INK.night)
    const floor = h * 0.86
    // The held wheel is drawn after the worker, so it lies in front of the hands. Its offset from
    // the middle is a share of h, not w, because the worker's size is too; with w the two would
    // part in wide pictures. The hands follow the spread to replace those of the pose.
    return (
      sky(w, h, INK.night, '#3b2a2a', '#5b3626') +
      glow(w * 0.2, h * 0.62, h * 0.75, INK.orange, 0.85) +
      times(5, i =>
        teeth(w * (0.42 + i * 0.125), h * 0.2, Math.min(w, h) * 0.07, i % 2 ? INK.orange : INK.sand),
      ) +
      line(
        [
          [w * 0.36, h * 0.09],
          [w, h * 0.09],
        ],
        INK.earth,
        6,
      ) +
      box(-10, floor, w + 20, h, INK.black) +
      shape(
        [
          [w * 0.05, floor],
          [w * 0.08, h * 0.5],
          [w * 0.3, h * 0.5],
          [w * 0.33, floor],
        ],
        INK.slate,
      ) +
      oval(w * 0.19, h * 0.5, w * 0.11, h * 0.03, INK.gold) +
      glow(w * 0.19, h * 0.48, w * 0.2, INK.cream, 0.9) +
      person(w * 0.5, floor + h * 0.02, h * 0.62, {
        ...POSES.hold,
        coat: INK.sea,
        hat: 'cap',
        hatColor: INK.rust,
        skin: SKINS[1],
        hands: [
          [0.2, 0.12],
          [0.24, 0.1],
        ],
      }) +
      teeth(w * 0.5 + h * 0.22, floor - h * 0.37, h * 0.12, INK.gold, 3) +
      box(w * 0.74, h * 0.68, w * 0.24, h * 0.04, INK.earth) +
      teeth(w * 0.84, h * 0.59, h * 0.08, INK.orange)
    )
  },

  // A tower on a rock throws light to both sides.
  lighthouse(w, h) {
    const sea = h * 0.72
    // The two beams meet at 0.5 w, 0.2 h and come before the tower, which then covers the point
    // where they join. They run a tenth of the width past the edges, so their blunt ends stay out
    // of sight. The rock likewise ends below the picture.
    return (
      sky(w, h, '#2f5266', '#7ba3a3', '#eec58a') +
      cloud(w * 0.75, h * 0.2, w * 0.16, INK.mist, 0.6) +
      cloud(w * 0.16, h * 0.34, w * 0.12, INK.cream, 0.5) +
      shape(
        [
          [w * 0.5, h * 0.2],
          [w * 1.1, h * 0.06],
          [w * 1.1, h * 0.24],
        ],
        INK.gold,
        'opacity=".35"',
      ) +
      shape(
        [
          [w * 0.5, h * 0.2],
          [-w * 0.1, h * 0.26],
          [-w * 0.1, h * 0.12],
        ],
        INK.gold,
        'opacity=".3"',
      ) +
      water(w, h, sea, ['#c79a6a', INK.sea, INK.navy], 5) +
      blob(
        [
          [w * 0.06, h * 1.05],
          [w * 0.22, h * 0.78],
          [w * 0.42, h * 0.7],
          [w * 0.66, h * 0.71],
          [w * 0.86, h * 0.82],
          [w * 1.02, h * 1.05],
        ],
        INK.slate,
      ) +
      lighthouseTower(w * 0.5, h * 0.74, Math.min(h * 0.62, w * 1.4)) +
      person(w * 0.74, h * 0.79, h * 0.12, {
        ...POSES.cheer,
        coat: INK.rust,
        hat: 'wool',
        hatColor: INK.gold,
      }) +
      bicycle(w * 0.27, h * 0.8, h * 0.08) +
      birds(w * 0.6, h * 0.34, w * 0.07, 9, INK.white, 3)
    )
  },

  // Fills the picture with shelves; every second one has a shorter row of books and a pile beside
  // it.
  books(w, h) {
    // About one shelf for every 75 units of height, so 300 gives 4. A height of 30 would round to
    // 0, and the minimum of 1 then keeps the divisions by shelves below from failing.
    const shelves = Math.max(1, Math.round(h / 75))
    return (
      sky(w, h, '#7a5138', '#5d3c2a') +
      times(shelves, i => {
        // The top of the board, at 93 percent of the shelf's share of the height. With h = 300 and
        // 4 shelves the boards lie at 69.75, 144.75, 219.75 and 294.75.
        const y = ((i + 0.93) * h) / shelves
        // The row is 12 short of its width and starts at 6, which leaves an equal margin on both
        // sides of a full shelf. Odd shelves stop at about two thirds to make room for the pile
        // centred at 0.82 w. Passing i * 7 + 3 gives each shelf a number of its own: 3, 10, 17 and
        // so on.
        return (
          bookRow(6, y, w * (i % 2 ? 0.66 : 1) - 12, (h / shelves) * 0.86, i * 7 + 3) +
          (i % 2 ? bookPile(w * 0.82, y, w * 0.25, 3, i) : '') +
          box(-10, y, w + 20, h * 0.03, INK.sand)
        )
      })
    )
  },

  // The call to loaf inside reaches the imported helper, not this entry, because an object key
  // creates no variable. The size is limited by both w and h, so the bread fits wide and tall
  // pictures.
  loaf: (w, h) =>
    sky(w, h, '#e9c98c', '#dcae68') +
    box(-10, h * 0.72, w + 20, h, INK.brick) +
    loaf(w * 0.5, h * 0.82, Math.min(w * 0.78, h * 1.3)) +
    line(
      [
        [w * 0.06, h * 0.92],
        [w * 0.94, h * 0.92],
      ],
      INK.earth,
      3,
    ),

  // A lit bus on a dark street, with the ground at 0.84 h.
  nightBus(w, h) {
    const ground = h * 0.84
    // The half-transparent night box dims the sky, stars, moon and houses already drawn. Bus,
    // lamps and passenger come after it and keep their full colours, so anything meant to shine
    // must stay below that line. The glow follows the bus and therefore also tints it.
    return (
      sky(w, h, '#131f2e', '#26415a', '#3c5a66') +
      stars(w, h * 0.5, 50, 4) +
      dot(w * 0.87, h * 0.16, h * 0.06, INK.cream) +
      street(-10, ground, w + 20, h * 0.42, 17, INK.gold) +
      box(-10, 0, w + 20, ground, INK.night, 'opacity=".45"') +
      box(-10, ground, w + 20, h, '#101720') +
      shape(
        [
          [w * 0.2, ground],
          [w * 0.1, h * 1.05],
          [w * 0.9, h * 1.05],
          [w * 0.8, ground],
        ],
        INK.gold,
        'opacity=".12"',
      ) +
      bus(w * 0.5, h * 0.92, Math.min(w * 0.62, h * 0.98)) +
      glow(w * 0.5, h * 0.6, w * 0.42, INK.gold, 0.35) +
      lampPost(w * 0.08, h * 0.92, h * 0.6, INK.black) +
      lampPost(w * 0.93, h * 0.92, h * 0.6, INK.black) +
      person(w * 0.17, h * 0.95, h * 0.28, { ...POSES.hold, coat: INK.plum, hat: 'brim' })
    )
  },

  // As with the loaf, marrow in here is the imported helper. The fence posts stand 26 units apart
  // at any size and end at 0.74 h, just under the top of the soil at 0.73 h, which hides their
  // feet. The last argument of -1 turns the right-hand figure around, so that both point at the
  // vegetable in the middle.
  marrow: (w, h) =>
    sky(w, h, '#a9c4b4', '#e7dfb8') +
    hills(w, h, h * 0.62, h * 0.14, INK.moss, 3) +
    times(w / 26, i =>
      line(
        [
          [i * 26 + 5, h * 0.74],
          [i * 26 + 5, h * 0.5],
        ],
        INK.earth,
        5,
      ),
    ) +
    line(
      [
        [0, h * 0.56],
        [w, h * 0.55],
      ],
      INK.earth,
      5,
    ) +
    box(-10, h * 0.73, w + 20, h, INK.earth) +
    marrow(w * 0.5, h * 0.86, Math.min(w * 0.5, h * 0.9)) +
    person(w * 0.13, h * 0.9, h * 0.56, { ...POSES.point, coat: INK.navy, hat: 'cap', hair: INK.snow }) +
    person(
      w * 0.88,
      h * 0.9,
      h * 0.54,
      { ...POSES.point, coat: INK.plum, hat: 'brim', hatColor: INK.gold, skirt: true, hair: INK.snow },
      -1,
    ),

  // A market under a dirty glass roof, of which one patch has been cleaned and lets the light in.
  marketHall(w, h) {
    const random = randomFrom(8)
    const glass = [INK.slate, '#4a5157', '#5d666b']
    // The longer side is split into 11, so panes have a similar share of wide and tall pictures.
    const size = Math.max(w, h) / 11
    // The beam of light starts under the clean panes and widens downwards. The rope ends at 0.16
    // h, where a figure of 0.2 h standing at 0.36 h has its top, so the cleaner seems to hang from
    // it. Each awning is six strips of 0.04 w, 0.24 w in total, and so juts out 0.01 w on both
    // sides of its stall.
    return (
      sky(w, h, '#3a4147', '#5a5f5c') +
      times((w / size + 2) * 5, i => {
        // At 1100 by 600, size is 100 and a row has 13 columns, so i = 30 is column 4 of row 2.
        // The divisor must be the same in both sums, or the rows would drift.
        const [column, row] = [i % Math.ceil(w / size + 2), Math.floor(i / Math.ceil(w / size + 2))]
        // Marks a block of panes in the first four rows, starting about a third of the way across.
        // With 11 sizes of width the limits are 3.52 and 7.52, so columns 4 to 7 are clean.
        const isClean = column > (w / size) * 0.32 && column < (w / size) * 0.32 + 4 && row < 4
        // Either branch takes one random number, so moving the clean patch doesn't shift the draws
        // for later panes. The upper limits 4 and 3 are the lengths of the two colour lists and
        // must follow them.
        const color = isClean
          ? ([INK.sky, INK.mist, '#8fc2b4', INK.cream][Math.floor(random(0, 4))] as string)
          : (glass[Math.floor(random(0, 3))] as string)
        // The grid starts half a pane outside the left edge. The 3 units taken off each side
        // length let the background show through as glazing bars. At size 100, column 4 of row 2
        // is a pane of 97 by 69 at 350, 144.
        return box(column * size - size * 0.5, row * size * 0.72, size - 3, size * 0.72 - 3, color)
      }) +
      shape(
        [
          [w * 0.36, h * 0.2],
          [w * 0.66, h * 0.2],
          [w * 0.86, h],
          [w * 0.42, h],
        ],
        INK.gold,
        'opacity=".42"',
      ) +
      curve(
        [
          [-10, h * 0.44],
          [w * 0.5, h * 0.3],
          [w + 10, h * 0.44],
        ],
        INK.black,
        8,
      ) +
      times(5, i =>
        line(
          [
            [w * (0.02 + i * 0.24), h * 0.4],
            [w * (0.02 + i * 0.24), h * 0.95],
          ],
          INK.black,
          8,
        ),
      ) +
      line(
        [
          [w * 0.45, 0],
          [w * 0.45, h * 0.16],
        ],
        INK.cream,
        2,
      ) +
      person(w * 0.45, h * 0.36, h * 0.2, { ...POSES.cheer, coat: INK.orange, hat: 'wool' }) +
      box(-10, h * 0.88, w + 20, h, INK.earth) +
      [0.14, 0.62, 0.9]
        .map(
          (x, i) =>
            box(w * x - w * 0.11, h * 0.74, w * 0.22, h * 0.16, [INK.sea, INK.rust, INK.leaf][i] as string) +
            times(6, k =>
              shape(
                [
                  [w * x - w * 0.12 + k * w * 0.04, h * 0.6],
                  [w * x - w * 0.08 + k * w * 0.04, h * 0.6],
                  [w * x - w * 0.08 + k * w * 0.04, h * 0.65],
                  [w * x - w * 0.12 + k * w * 0.04, h * 0.65],
                ],
                k % 2 ? INK.cream : INK.rust,
              ),
            ),
        )
        .join('') +
      cheeses(w * 0.62, h * 0.745, w * 0.15) +
      crowd(w * 0.25, h * 0.97, w * 0.55, h * 0.26, 6, 21)
    )
  },

  // A street of houses climbs over a green hill to a church, with people in the meadow in front.
  village(w, h) {
    // Half a sine wave lifts the houses towards the middle: the first and last stand at 0.76 h,
    // the fourth at 0.68 h. The nearest hill is drawn after houses and church, so they seem to
    // stand behind it, and the path comes later still to run over its slope.
    return (
      sky(w, h, '#9fc0c0', '#eadcb3') +
      cloud(w * 0.3, h * 0.14, h * 0.14) +
      cloud(w * 0.78, h * 0.2, h * 0.11) +
      hills(w, h, h * 0.5, h * 0.22, '#9aa86a', 4) +
      hills(w, h, h * 0.62, h * 0.14, INK.moss, 9) +
      times(7, i =>
        house(
          w * (0.05 + i * 0.135),
          h * (0.76 - Math.sin((i / 6) * Math.PI) * 0.08),
          w * 0.1,
          h * 0.13,
          { wall: i % 2 ? INK.cream : INK.stone, roof: i % 3 ? INK.slate : INK.brick },
          i + 2,
        ),
      ) +
      church(w * 0.52, h * 0.62, h * 0.32) +
      hills(w, h, h * 0.84, h * 0.08, INK.leaf, 14) +
      curve(
        [
          [w * 0.3, h * 1.02],
          [w * 0.42, h * 0.88],
          [w * 0.36, h * 0.78],
          [w * 0.5, h * 0.72],
        ],
        INK.sand,
        h * 0.035,
      ) +
      crowd(w * 0.16, h * 0.94, w * 0.6, h * 0.14, 9, 31) +
      sheep(w * 0.88, h * 0.94, h * 0.1) +
      roundTree(w * 0.06, h * 0.95, h * 0.3)
    )
  },

  // The front hill follows the train and can hide its lower part, which sets the railway back in
  // the landscape. The rider is a separate figure placed over the bicycle, with hands moved
  // forward from the sitting pose; shift the bicycle and the rider must be moved by hand as well.
  slowTrain: (w, h) =>
    sky(w, h, '#8fb7bd', '#efe0b8') +
    cloud(w * 0.22, h * 0.16, h * 0.13) +
    hills(w, h, h * 0.5, h * 0.26, '#8ea287', 6) +
    hills(w, h, h * 0.64, h * 0.16, INK.moss, 11) +
    box(-10, h * 0.76, w + 20, 8, INK.earth) +
    line(
      [
        [0, h * 0.755],
        [w, h * 0.755],
      ],
      INK.slate,
      3,
    ) +
    train(w * 0.48, h * 0.75, Math.min(w * 0.8, h * 1.3)) +
    hills(w, h, h * 0.9, h * 0.1, INK.leaf, 3) +
    bicycle(w * 0.74, h * 0.94, h * 0.17) +
    person(w * 0.745, h * 0.9, h * 0.22, {
      ...POSES.sit,
      coat: INK.gold,
      hat: 'cap',
      hands: [
        [0.17, 0.14],
        [0.2, 0.15],
      ],
    }) +
    roundTree(w * 0.1, h * 0.95, h * 0.34),

  // A ferry on a rope, with the ferryman and a dog aboard.
  ferryman(w, h) {
    const sea = h * 0.46
    // Hills and church have their base at the waterline, and the water is drawn after them. The
    // rope passes behind the man because it comes first. The pale line repeats the top two corners
    // of the hull, so the three must change together. This figure gets hands, feet and lean
    // directly, without a ready-made pose.
    return (
      sky(w, h, '#e9c48a', '#f3e3bd') +
      hills(w, h, sea, h * 0.1, '#91a074', 5) +
      church(w * 0.74, sea, h * 0.22) +
      water(w, h, sea, ['#b9b98f', INK.sea, INK.navy], 9) +
      line(
        [
          [-10, h * 0.68],
          [w + 10, h * 0.6],
        ],
        INK.black,
        3,
      ) +
      shape(
        [
          [w * 0.12, h * 0.78],
          [w * 0.9, h * 0.72],
          [w * 0.84, h * 0.86],
          [w * 0.2, h * 0.91],
        ],
        INK.earth,
      ) +
      line(
        [
          [w * 0.12, h * 0.78],
          [w * 0.9, h * 0.72],
        ],
        INK.sand,
        5,
      ) +
      person(w * 0.4, h * 0.82, h * 0.5, {
        coat: INK.navy,
        hat: 'cap',
        hatColor: INK.rust,
        hair: INK.snow,
        skin: SKINS[1],
        hands: [
          [0.22, 0.12],
          [0.3, 0.06],
        ],
        feet: [
          [-0.14, 0.38],
          [0.1, 0.4],
        ],
        lean: -8,
      }) +
      dog(w * 0.7, h * 0.78, h * 0.18, INK.brick, -1)
    )
  },

  // Villagers vote with pebbles, some of them in jars and some in two heaps in front.
  pebbleVote(w, h) {
    // One generator serves the jars and the heaps. The order of the calls in the return below
    // therefore decides which numbers each gets, and swapping two would rearrange both.
    const random = randomFrom(11)
    // Builds a heap from the ground up. The sideways spread shrinks from the full across to about
    // a third of it while the height rises to nearly 0.8 of across. For 26 pebbles the last has a
    // spread factor of 1 - 25 / 26 * 0.7 = 0.33.
    const pebbles = (x: number, y: number, across: number, count: number, colors: string[]) =>
      times(count, i =>
        oval(
          x + random(-1, 1) * across * (1 - (i / count) * 0.7),
          y - (i / count) * across * 0.8,
          across * 0.14,
          across * 0.1,
          colors[Math.floor(random(0, colors.length))] as string,
        ),
      )
    // Here fill runs from 0 to 1, for up to 60 pebbles. At 0.9 there are 54, the highest 53 / 60 *
    // 0.33 h = 0.29 h above the lowest; at 0.2 there are 12. A value above 1 would soon push
    // pebbles up through the lid. The lid comes last and covers the rim.
    const jar = (x: number, colors: string[], fill: number) =>
      box(x - w * 0.075, h * 0.4, w * 0.15, h * 0.36, INK.white, 'opacity=".35" rx="8"') +
      times(fill * 60, i =>
        oval(
          x + random(-0.06, 0.06) * w,
          h * 0.74 - (i / 60) * h * 0.33,
          w * 0.016,
          w * 0.012,
          colors[Math.floor(random(0, colors.length))] as string,
        ),
      ) +
      box(x - w * 0.08, h * 0.37, w * 0.16, h * 0.04, INK.sand, 'rx="4"')
    // Shared by a jar and a heap each, so the pebbles outside match those inside.
    const [white, grey] = [
      [INK.white, INK.cream],
      [INK.slate, INK.stone, INK.night],
    ]
    // Inside pane, w and h are the size of the window, not of the picture: they hide the outer
    // names, so fractions there count from the window's own corner. The cream box behind it is
    // 0.015 w larger at the sides and 0.02 h above and below, and shows as a frame.
    return (
      sky(w, h, '#a5bdb9', '#d9dcc7') +
      box(w * 0.045, h * 0.05, w * 0.33, h * 0.29, INK.cream) +
      pane(
        w * 0.06,
        h * 0.07,
        w * 0.3,
        h * 0.25,
        (w, h) =>
          sky(w, h, INK.mist, INK.sky) +
          water(w, h, h * 0.6, [INK.sea, INK.navy]) +
          sailingBoat(w * 0.6, h * 0.64, h * 0.4),
      ) +
      crowd(w * 0.42, h * 0.76, w * 0.54, h * 0.5, 6, 12) +
      box(-10, h * 0.75, w + 20, h, INK.earth) +
      box(-10, h * 0.75, w + 20, h * 0.03, INK.sand) +
      jar(w * 0.14, white, 0.9) +
      jar(w * 0.33, [INK.gold, INK.rust], 0.2) +
      jar(w * 0.52, grey, 0.9) +
      pebbles(w * 0.2, h * 0.95, w * 0.08, 26, white) +
      pebbles(w * 0.5, h * 0.95, w * 0.08, 26, grey) +
      dog(w * 0.82, h * 0.97, h * 0.26, INK.orange, -1)
    )
  },

  // Miners meet where a lit opening has been broken through the rock.
  tunnel(w, h) {
    // The centre and radius of the opening. The figures are sized and spread by r as well, so they
    // keep their relation to the hole in any format.
    const [x, y, r] = [w * 0.5, h * 0.55, Math.min(w, h) * 0.27]
    // The glow is laid under the opening and reaches 2.3 r, so it lights the rock around a sharp
    // edge. The distant figure is 1.7 r and comes first, the two near ones are 2.5 r and 2.3 r. At
    // 600 by 400, r is 108, which makes them 183.6, 270 and 248.4. The black floor is last because
    // it has to cover the near ones' feet.
    return (
      sky(w, h, '#2a2b2f', '#4b4540') +
      times(9, i =>
        curve(
          [
            [w * (i * 0.13 - 0.05), -10],
            [w * (i * 0.125), h * 0.4],
            [w * (i * 0.13 - 0.02), h + 10],
          ],
          i % 2 ? '#3b393b' : '#5b524a',
          w * 0.05,
          'opacity=".6"',
        ),
      ) +
      glow(x, y, r * 2.3, INK.gold, 0.9) +
      blob(
        [
          [x - r, y],
          [x - r * 0.7, y - r * 0.8],
          [x, y - r],
          [x + r * 0.8, y - r * 0.7],
          [x + r, y + r * 0.1],
          [x + r * 0.6, y + r * 0.8],
          [x - r * 0.5, y + r * 0.85],
        ],
        INK.cream,
      ) +
      person(x - r * 0.2, y + r * 1.1, r * 1.7, {
        ...POSES.point,
        coat: INK.sea,
        hat: 'cap',
        hatColor: INK.gold,
        hands: [
          [-0.1, 0.2],
          [0.34, 0.08],
        ],
      }) +
      person(
        x + r * 1.5,
        h * 1.02,
        r * 2.5,
        {
          ...POSES.point,
          coat: INK.rust,
          hat: 'cap',
          hatColor: INK.gold,
          hands: [
            [-0.07, 0.27],
            [0.34, -0.02],
          ],
          skin: SKINS[2],
        },
        -1,
      ) +
      person(x - r * 1.9, h * 1.04, r * 2.3, {
        ...POSES.stand,
        coat: INK.brick,
        hat: 'cap',
        hatColor: INK.gold,
      }) +
      box(-10, h * 0.95, w + 20, h, INK.black)
    )
  },

  // The number of camels follows the shape of the picture, with at least two. At 800 by 400, 2 /
  // 0.55 = 3.64 gives four, at x = 120, 340, 560 and 780. Each is smaller and stands a little
  // higher than the one before, from 224 down to 176, so the line seems to lead away. The front
  // dune is drawn over their feet.
  camels: (w, h) =>
    sky(w, h, '#e3a457', '#f2d69e') +
    sun(w * 0.78, h * 0.3, h * 0.11, INK.cream) +
    hills(w, h, h * 0.6, h * 0.2, '#d59a52', 6, 4) +
    times(Math.max(2, Math.round(w / h / 0.55)), i =>
      camel(
        h * (0.3 + i * 0.55),
        h * (0.86 - i * 0.03),
        h * (0.56 - i * 0.04),
        [INK.rust, INK.navy, INK.plum, INK.leaf][i % 4] as string,
      ),
    ) +
    hills(w, h, h * 0.93, h * 0.1, '#c07f3c', 2, 5),

  // The four figures behind have coat, legs, skin and hair close to the background colours, so
  // they stay a faint crowd and the portrait stands out. Brighter colours there would compete with
  // the face.
  hester: (w, h) =>
    sky(w, h, '#c7b2a0', '#e5d3bd') +
    times(4, i =>
      person(w * (0.02 + i * 0.32), h * 0.95, h * 0.8, {
        coat: '#b59d88',
        legs: '#a78e79',
        skin: '#c2aa95',
        hair: '#a78e79',
      }),
    ) +
    portrait(w, h, {
      skin: SKINS[0],
      hair: INK.stone,
      coat: INK.plum,
      scarf: INK.gold,
      glasses: true,
      style: 'bun',
    }),

  // The snow starts at 0.45 h, just above the foot of the mountains, and so hides their lower
  // edge. The fill for it is passed into the callback by shaded, and the box has to use it to get
  // the two colours. The skater comes after the white track; uneven feet and a lean of 10 give the
  // movement.
  barnaby: (w, h) =>
    sky(w, h, '#9db9c2', '#e6e6d8') +
    peaks(w, h, h * 0.46, h * 0.3, '#8295a0', '#a9b9bd', 3, 4) +
    shaded(['#dfe9e6', '#a9c6cc'], fill => box(-10, h * 0.45, w + 20, h, fill)) +
    times(5, i => pine(w * (0.05 + i * 0.07), h * (0.47 + (i % 2) * 0.015), h * 0.14)) +
    curve(
      [
        [w * 0.06, h * 0.88],
        [w * 0.3, h * 0.72],
        [w * 0.5, h * 0.9],
        [w * 0.72, h * 0.76],
        [w * 0.95, h * 0.9],
      ],
      INK.white,
      4,
    ) +
    person(w * 0.58, h * 0.86, h * 0.56, {
      coat: INK.rust,
      hat: 'wool',
      hatColor: INK.navy,
      hair: INK.snow,
      hands: [
        [-0.25, -0.02],
        [0.25, -0.06],
      ],
      feet: [
        [-0.28, 0.24],
        [0.04, 0.4],
      ],
      lean: 10,
    }),

  // A long hall in perspective, with ropes that run towards one far point.
  ropewalk(w, h) {
    const [x, y] = [w * 0.5, h * 0.36]
    // Moves a corner towards the far point: part 0 is the corner itself, 1 the far point. At 600
    // by 400 that point is 300, 144, so the lower left corner with part 0.5 becomes 150, 272.
    const to = (corner: [number, number], part: number): [number, number] => [
      corner[0] + (x - corner[0]) * part,
      corner[1] + (y - corner[1]) * part,
    ]
    // Floor and ceiling narrow towards the same point as the frames and ropes, so a change to x or
    // y carries the whole room along. The ropes fan out by 2.6 times dx at the near end, from
    // 0.084 w to 0.942 w. People and bicycle come after the ropes and stand in front of them.
    return (
      sky(w, h, '#6d5138', '#8a6a48') +
      shape(
        [
          [-10, h + 10],
          [x - 8, y + 12],
          [x + 8, y + 12],
          [w + 10, h + 10],
        ],
        '#a98a5f',
      ) +
      shape(
        [
          [-10, -10],
          [x - 8, y - 12],
          [x + 8, y - 12],
          [w + 10, -10],
        ],
        '#4f3a2a',
      ) +
      times(7, i => {
        // Each frame leaves 72 percent of the distance the previous one left, so the gaps shrink
        // as they would with depth. The parts run 0, 0.28, 0.48 and so on to 0.86, and never reach
        // 1, where a frame would collapse into a point.
        const part = 1 - 0.72 ** i
        // In order: upper left, upper right, lower left, lower right.
        const [a, b, c, d] = [to([0, 0], part), to([w, 0], part), to([0, h], part), to([w, h], part)]
        // Beams get thinner with distance, from 13 to about 3. The added 1 keeps the farthest from
        // fading to nothing.
        const wide = 12 * 0.74 ** i + 1
        // The line goes up the left post, across and down the right one, leaving the floor open.
        // The window is on the left wall only; its far edge spans 0.3 to 0.52 of the post against
        // 0.25 to 0.55 at the near edge, so it narrows with the hall.
        return (
          line([c, a, b, d], INK.earth, wide) +
          shape(
            [
              [a[0] + wide, a[1] + (c[1] - a[1]) * 0.25],
              [a[0] + wide * 4, a[1] + (c[1] - a[1]) * 0.3],
              [a[0] + wide * 4, a[1] + (c[1] - a[1]) * 0.52],
              [a[0] + wide, a[1] + (c[1] - a[1]) * 0.55],
            ],
            INK.cream,
            'opacity=".85"',
          )
        )
      }) +
      [-0.16, -0.05, 0.06, 0.17]
        .map((dx, i) =>
          line(
            [
              [w * (0.5 + dx * 2.6), h * 1.02],
              [x, y + 4],
            ],
            [INK.sand, INK.cream, INK.sand, INK.gold][i] as string,
            5,
          ),
        )
        .join('') +
      person(w * 0.24, h * 0.98, h * 0.62, { ...POSES.hold, coat: INK.sea, hat: 'cap' }) +
      person(
        w * 0.8,
        h * 0.94,
        h * 0.5,
        { ...POSES.hold, coat: INK.rust, hair: INK.black, skin: SKINS[3] },
        -1,
      ) +
      bicycle(w * 0.62, h * 0.66, h * 0.16) +
      person(w * 0.62, h * 0.62, h * 0.2, { ...POSES.sit, coat: INK.gold })
    )
  },

  // The view is drawn in the window's own measures, since w and h inside pane hide the outer ones.
  // Each boat follows its light, so the glow lies behind it, and the middle one is 0.1 lower to
  // break the row. The bar at 0.61 w is the middle of the pane, 0.33 + 0.56 / 2, and must come
  // after it to be seen. Desk, lamp, books and writer follow, from back to front.
  nightDesk: (w, h) =>
    sky(w, h, '#22303c', '#2c3f4c') +
    box(w * 0.3, h * 0.08, w * 0.62, h * 0.56, INK.cream) +
    pane(
      w * 0.33,
      h * 0.11,
      w * 0.56,
      h * 0.5,
      (w, h) =>
        sky(w, h, '#101b29', '#29506a') +
        stars(w, h * 0.6, 24, 3) +
        street(0, h * 0.62, w, h * 0.2, 5, INK.gold) +
        water(w, h, h * 0.62, ['#1d3f55', '#0f2030'], 4) +
        [0.2, 0.5, 0.82]
          .map(
            (x, i) =>
              glow(w * x, h * (0.76 + (i % 2) * 0.1), h * 0.2, INK.gold) +
              rowingBoat(w * x, h * (0.82 + (i % 2) * 0.1), h * 0.28, INK.brick, 2, i),
          )
          .join(''),
    ) +
    line(
      [
        [w * 0.61, h * 0.1],
        [w * 0.61, h * 0.62],
      ],
      INK.cream,
      5,
    ) +
    box(-10, h * 0.78, w + 20, h, INK.brick) +
    lampPost(w * 0.16, h * 0.8, h * 0.44, INK.leaf) +
    bookPile(w * 0.84, h * 0.79, w * 0.17, 3, 6) +
    person(w * 0.45, h * 1.05, h * 0.66, { ...POSES.hold, coat: INK.slate, hair: INK.black }),
} satisfies Record<string, Picture>
