/** Small pictures for short stories from the town and the sea. */

import {
  blob,
  box,
  curve,
  dot,
  glow,
  group,
  INK,
  line,
  oval,
  type Picture,
  randomFrom,
  shape,
  times,
} from '../drawing/brush.ts'
import { lighthouseTower, street } from '../drawing/buildings.ts'
import { crowd, POSES, person, SKINS } from '../drawing/people.ts'
import { birds, hills, sky, stars, sun, water } from '../drawing/scenery.ts'
import { barge, rowingBoat, swan } from '../drawing/vehicles.ts'

/**
 * Turns a width and a height into a scene written as a string of drawing markup. Each entry starts
 * from a sky that fills the picture and joins further pieces with +; a later piece lies over an
 * earlier one, so the order of the terms is the depth of the scene. Places are mostly fractions of
 * w and h, while things that must keep their shape take both their dimensions from one measure.
 * The entries share no state. The satisfies clause checks every entry against Picture and still
 * keeps the exact key names in the exported type.
 */
export const smallTownPictures = {
  // Lays buttons out in a brick pattern that runs over the edges, so no empty margin shows. Radius
  // and colour come from one generator in a fixed order, radius first, so an extra draw in the
  // loop would change the buttons after it.
  buttons(w, h) {
    const random = randomFrom(9)
    const colors = [INK.rust, INK.gold, INK.navy, INK.sea, INK.plum, INK.cream, INK.leaf, INK.orange]
    // The smaller side sets the scale, which keeps the buttons in proportion in both wide and tall
    // pictures.
    const size = Math.min(w, h) * 0.13
    // Even rows start with a button centred on the left edge, so one more column than fits is
    // needed to reach past the right edge. At 400 by 400, size is 52 and the step 106.6, which
    // gives 4 + 1 = 5 columns, the last centred at 426.4.
    const columns = Math.ceil(w / (size * 2.05)) + 1
    return (
      sky(w, h, '#d9c9a8', '#c9b48b') +
      times(columns * Math.ceil(h / (size * 2) + 1), i => {
        // The index is split into column and row, and odd rows move right by half a step. A radius
        // stays within 0.95 of size while the column step is 2.05 of size, so neighbours in a row
        // can't touch.
        const [x, y, r] = [
          ((i % columns) + (Math.floor(i / columns) % 2) / 2) * size * 2.05,
          Math.floor(i / columns) * size * 1.95 + size,
          size * random(0.6, 0.95),
        ]
        // Four holes a quarter turn apart, starting at an eighth of a turn. They land about 0.17 r
        // to the left or right of the centre and as far above or below it, which forms an upright
        // square.
        const holes = times(4, k =>
          dot(
            x + Math.cos(k * 1.571 + 0.785) * r * 0.24,
            y + Math.sin(k * 1.571 + 0.785) * r * 0.24,
            r * 0.1,
            INK.black,
          ),
        )
        // The shadow goes first, shifted right and down, so that the button hides most of it. The
        // 8 in the colour draw is the length of colors written out by hand; change the two
        // together. The inner ring has no fill, so the button's colour shows through.
        return (
          dot(x + r * 0.08, y + r * 0.12, r, INK.earth, 'opacity=".4"') +
          dot(x, y, r, colors[Math.floor(random(0, 8))] as string) +
          dot(
            x,
            y,
            r * 0.68,
            'none',
            `stroke="${INK.black}" stroke-opacity=".3" stroke-width="${r * 0.08}"`,
          ) +
          holes
        )
      })
    )
  },

  // The glow is laid before the doorway, so it spreads over the wall while the opening itself
  // stays crisp. The door leaf shares the opening's left edge at 0.42 w, and its free edge hangs
  // 0.04 h lower at top and bottom, which makes it seem to swing towards the viewer. The pale
  // wedge on the ground starts at the full width of the doorway and widens to below the picture.
  // The stars are given just the top 0.3 of the height, to keep them off most of the house.
  openDoor: (w, h) =>
    sky(w, h, '#141d26', '#22303b') +
    box(w * 0.16, h * 0.4, w * 0.68, h * 0.56, '#34434c') +
    shape(
      [
        [w * 0.1, h * 0.41],
        [w * 0.3, h * 0.14],
        [w * 0.7, h * 0.14],
        [w * 0.9, h * 0.41],
      ],
      '#1c262e',
    ) +
    [0.24, 0.68].map(x => box(w * x, h * 0.54, w * 0.09, h * 0.16, '#1c262e')).join('') +
    glow(w * 0.5, h * 0.78, h * 0.5, INK.gold, 0.7) +
    box(w * 0.42, h * 0.6, w * 0.17, h * 0.34, INK.gold) +
    shape(
      [
        [w * 0.42, h * 0.6],
        [w * 0.33, h * 0.64],
        [w * 0.33, h * 0.98],
        [w * 0.42, h * 0.94],
      ],
      INK.brick,
    ) +
    shape(
      [
        [w * 0.42, h * 0.94],
        [w * 0.59, h * 0.94],
        [w * 0.74, h * 1.05],
        [w * 0.34, h * 1.05],
      ],
      INK.gold,
      'opacity=".5"',
    ) +
    stars(w, h * 0.3, 14, 3),

  // Two rows of singers, the back row first so that the front one overlaps it. The front row
  // stands at 1.06 h, which puts its feet below the picture, and is moved aside by 0.2 of a place
  // so that faces show between shoulders.
  choir: (w, h) => {
    const size = Math.min(h * 0.62, w * 0.9)
    // Singers stand about 0.3 of their own size apart. At 600 by 400, size is 248 and 600 / 248 /
    // 0.3 = 8.06, so a row holds 8.
    const people = Math.max(3, Math.round(w / size / 0.3))
    // The black oval reads as an open mouth and repeats the x and y sums of its singer, so a
    // change to one must be made in the other. It is drawn right after that singer, which lets a
    // later neighbour cover it like the rest of the face.
    return (
      sky(w, h, '#caa46a', '#e9d3a0') +
      times(2, rowIndex =>
        times(
          people,
          i =>
            person(((i + 0.5 + (rowIndex % 2) * 0.2) / people) * w, h * (0.9 + rowIndex * 0.16), size, {
              ...POSES.hold,
              coat: rowIndex ? INK.navy : INK.brick,
              skin: SKINS[(i + rowIndex) % 5] as string,
              hair: i % 2 ? INK.black : INK.stone,
            }) +
            oval(
              ((i + 0.5 + (rowIndex % 2) * 0.2) / people) * w + size * 0.02,
              h * (0.9 + rowIndex * 0.16) - size * 0.895,
              size * 0.016,
              size * 0.022,
              INK.black,
            ),
        ),
      )
    )
  },

  // Draws two boats with eight rowers each, the farther at 0.66 h and the nearer at 0.86 h. Each
  // hull follows its crew, so it hides their lower halves and they seem to sit inside. The hands
  // and lean come after the spread because they must replace the pose's own values. The water
  // begins at 0.48 h, a little above the foot of the street, and so covers its base. The final
  // join is needed because adding an array to a string would put commas between the boats.
  racingEight: (w, h) =>
    sky(w, h, '#e6b283', '#f0dcb4') +
    sun(w * 0.74, h * 0.3, h * 0.07, INK.white) +
    street(-10, h * 0.5, w + 20, h * 0.2, 15) +
    water(w, h, h * 0.48, ['#caa07a', INK.sea, INK.navy], 4) +
    [0.66, 0.86]
      .map(
        (y, row) =>
          times(
            8,
            i =>
              person(w * (0.12 + i * 0.094 + row * 0.03), h * (y + 0.03), h * 0.26, {
                ...POSES.sit,
                coat: row ? INK.white : INK.navy,
                skin: SKINS[i % 5] as string,
                lean: 14,
                hands: [
                  [0.18, 0.12],
                  [0.2, 0.13],
                ],
              }) +
              line(
                [
                  [w * (0.14 + i * 0.094 + row * 0.03), h * (y - 0.07)],
                  [w * (0.09 + i * 0.094 + row * 0.03), h * (y + 0.06)],
                ],
                INK.sand,
                3,
              ),
          ) +
          blob(
            [
              [w * (0.04 + row * 0.03), h * (y - 0.03)],
              [w * 0.5, h * (y - 0.01)],
              [w * (0.95 + row * 0.03), h * (y - 0.035)],
              [w * 0.5, h * (y + 0.035)],
            ],
            row ? INK.rust : INK.gold,
          ),
      )
      .join(''),

  // Two towers whose clocks disagree by eleven minutes, with a crowd across the bottom.
  twoClocks: (w, h) => {
    const r = Math.min(w * 0.17, h * 0.2)
    // Angles run clockwise from twelve, hence sine for x and minus cosine for y, as y grows
    // downwards. The black hand is fixed upright and just the rust one follows minutes, at 0.1047
    // radians or 6 degrees a minute. For 11 that is 66 degrees, so its tip lies about 0.68 r right
    // of the centre and 0.30 r above it.
    const face = (x: number, y: number, minutes: number) =>
      dot(x, y, r * 1.1, INK.black) +
      dot(x, y, r, INK.cream) +
      times(12, i =>
        dot(x + Math.sin(i * 0.5236) * r * 0.84, y - Math.cos(i * 0.5236) * r * 0.84, r * 0.04, INK.black),
      ) +
      line(
        [
          [x, y],
          [x, y - r * 0.48],
        ],
        INK.black,
        r * 0.1,
      ) +
      line(
        [
          [x, y],
          [x + Math.sin(minutes * 0.1047) * r * 0.74, y - Math.cos(minutes * 0.1047) * r * 0.74],
        ],
        INK.rust,
        r * 0.07,
      )
    // The tower walls are a full h tall although they start partway down, so they run out of the
    // picture and need no lower edge. The crowd count w / h / 0.12 allows 0.12 h of width per
    // figure, half a figure's height, whatever the shape of the picture.
    return (
      sky(w, h, '#6e93a6', '#eed9a9') +
      sun(w * 0.5, h * 0.16, r * 0.5, INK.white) +
      box(w * 0.12, h * 0.24, w * 0.3, h, INK.sand) +
      shape(
        [
          [w * 0.08, h * 0.25],
          [w * 0.27, h * 0.02],
          [w * 0.46, h * 0.25],
        ],
        INK.rust,
      ) +
      box(w * 0.58, h * 0.34, w * 0.32, h, INK.slate) +
      box(w * 0.55, h * 0.3, w * 0.38, h * 0.05, INK.black) +
      face(w * 0.27, h * 0.46, 0) +
      face(w * 0.74, h * 0.54, 11) +
      crowd(0, h * 1.02, w, h * 0.24, w / h / 0.12, 7)
    )
  },

  // Objects are placed across the picture by w but sized by h, so jar, toast and cup keep their
  // proportions when the picture is stretched. At 500 by 400 the toast's base reaches 80 either
  // side of x = 275. The cloth stripes are 17 wide in steps of 34 at any size, so stripe and gap
  // stay equal.
  breakfast: (w, h) =>
    sky(w, h, '#7f9ea4', '#cfd2b4') +
    box(-10, h * 0.62, w + 20, h, INK.cream) +
    times(w / 34, i => box(i * 34, h * 0.62, 17, h, INK.mist, 'opacity=".5"')) +
    box(w * 0.16, h * 0.36, h * 0.3, h * 0.36, INK.orange, 'rx="8"') +
    box(w * 0.15, h * 0.3, h * 0.34, h * 0.08, INK.black, 'rx="4"') +
    box(w * 0.17, h * 0.46, h * 0.26, h * 0.14, INK.white) +
    oval(w * 0.55, h * 0.82, h * 0.34, h * 0.08, INK.white) +
    shape(
      [
        [w * 0.55 - h * 0.2, h * 0.82],
        [w * 0.55 - h * 0.18, h * 0.6],
        [w * 0.55 + h * 0.16, h * 0.58],
        [w * 0.55 + h * 0.2, h * 0.82],
      ],
      INK.gold,
    ) +
    shape(
      [
        [w * 0.55 - h * 0.14, h * 0.78],
        [w * 0.55 - h * 0.12, h * 0.65],
        [w * 0.55 + h * 0.11, h * 0.64],
        [w * 0.55 + h * 0.14, h * 0.78],
      ],
      INK.orange,
    ) +
    blob(
      [
        [w * 0.84 - h * 0.12, h * 0.52],
        [w * 0.84 + h * 0.12, h * 0.52],
        [w * 0.84 + h * 0.08, h * 0.74],
        [w * 0.84 - h * 0.08, h * 0.74],
      ],
      INK.rust,
    ) +
    oval(w * 0.84, h * 0.52, h * 0.11, h * 0.025, INK.earth),

  // Two jars stand side by side, and a third is put on top of them when the picture is tall
  // enough.
  jamJars: (w, h) => {
    const s = Math.min(w * 0.3, h * 0.46)
    // Here y is the foot of the jar. The cloth cover reaches 1.04 s above it, the distance the
    // stacking below relies on.
    const jar = (x: number, y: number, color: string) =>
      box(x - s * 0.4, y - s * 0.84, s * 0.8, s * 0.84, color, `rx="${s * 0.12}"`) +
      box(x - s * 0.28, y - s * 0.6, s * 0.56, s * 0.34, INK.cream) +
      blob(
        [
          [x - s * 0.46, y - s * 0.78],
          [x - s * 0.34, y - s * 1.04],
          [x + s * 0.34, y - s * 1.04],
          [x + s * 0.46, y - s * 0.78],
        ],
        INK.rust,
      ) +
      line(
        [
          [x - s * 0.36, y - s * 0.86],
          [x + s * 0.36, y - s * 0.86],
        ],
        INK.cream,
        s * 0.04,
      )
    // The third jar is lifted by 1.04 s so that it rests on the covers, midway between 0.26 w and
    // 0.68 w. At 300 by 300, s is 90 and its foot is at 264 - 93.6 = 170.4. At 400 by 300 the
    // height is under 0.8 w, so the jar is left out.
    return (
      sky(w, h, '#9fb3a4', '#dccf9f') +
      box(-10, h * 0.86, w + 20, h, INK.earth) +
      jar(w * 0.26, h * 0.88, INK.plum) +
      jar(w * 0.68, h * 0.88, INK.brick) +
      (h > w * 0.8 ? jar(w * 0.47, h * 0.88 - s * 1.04, INK.plum) : '') +
      times(5, i => oval(w * (0.1 + i * 0.19), h * 0.95, s * 0.13, s * 0.045, INK.gold))
    )
  },

  // The water starts slightly above the foot of the street to hide the join. The swan's size is
  // bound by both sides, so it also fits a narrow picture, and the little boat sits higher on the
  // water to look far off.
  swanRide: (w, h) =>
    sky(w, h, '#90b2b7', '#eddcb0') +
    street(-10, h * 0.46, w + 20, h * 0.22, 25) +
    water(w, h, h * 0.45, [INK.mist, INK.sea, INK.navy], 6) +
    swan(w * 0.48, h * 0.84, Math.min(w * 0.72, h * 0.72)) +
    rowingBoat(w * 0.88, h * 0.56, h * 0.16, INK.rust, 2, 3),

  // The bank runs to 1.05 of the width and height, so no water shows at the edges, and it comes
  // before the barge that lies on it. The bird is drawn in its own small units, with the origin
  // near its base and negative y upwards; group then moves and scales it. With h = 400 the scale
  // is 120, which puts the tip of the beak 72 right of the group's origin and 32.4 above it.
  tide: (w, h) =>
    sky(w, h, '#e2a25d', '#f2d9a4') +
    sun(w * 0.3, h * 0.4, h * 0.08, INK.white) +
    hills(w, h, h * 0.5, h * 0.04, '#8a8a6a', 3) +
    water(w, h, h * 0.5, ['#e0b06e', '#a98a63', INK.slate], 8) +
    blob(
      [
        [w * 0.5, h * 1.05],
        [w * 0.6, h * 0.76],
        [w * 0.84, h * 0.64],
        [w * 1.05, h * 0.6],
        [w * 1.05, h * 1.05],
      ],
      '#6d5a44',
    ) +
    barge(w * 0.74, h * 0.7, w * 0.3, INK.black) +
    lighthouseTower(w * 0.08, h * 0.5, h * 0.22) +
    birds(w * 0.6, h * 0.24, h * 0.045, 6, INK.earth) +
    group(
      w * 0.34,
      h * 0.82,
      h * 0.3,
      blob(
        [
          [-0.5, -0.12],
          [-0.3, 0],
          [0.1, 0.02],
          [0.3, -0.12],
          [0, -0.24],
        ],
        INK.brick,
      ) +
        dot(0.28, -0.3, 0.13, INK.leaf) +
        shape(
          [
            [0.38, -0.33],
            [0.6, -0.27],
            [0.38, -0.22],
          ],
          INK.gold,
        ) +
        dot(0.32, -0.33, 0.02, INK.white),
    ),

  // Coats and skins are looked up directly by i, without wrapping, so more than five sitters would
  // need longer lists. Their size is also limited by w because they are spaced by 0.13 w and would
  // crowd together in a narrow picture. The two dark heads come last, as they are in the water in
  // front of the island.
  silentIsland: (w, h) =>
    sky(w, h, '#93aeb8', '#dfe0d0') +
    water(w, h, h * 0.5, ['#a9c2c4', INK.sea], 12) +
    blob(
      [
        [w * 0.04, h * 0.72],
        [w * 0.2, h * 0.56],
        [w * 0.5, h * 0.5],
        [w * 0.8, h * 0.56],
        [w * 0.97, h * 0.72],
        [w * 0.5, h * 0.8],
      ],
      INK.moss,
    ) +
    times(5, i =>
      person(w * (0.24 + i * 0.13), h * 0.66, Math.min(h * 0.26, w * 0.3), {
        ...POSES.sit,
        coat: [INK.rust, INK.cream, INK.navy, INK.gold, INK.plum][i] as string,
        legs: INK.slate,
        skin: SKINS[i] as string,
        hair: i % 2 ? INK.black : INK.stone,
      }),
    ) +
    [0.3, 0.72]
      .map(
        (x, i) =>
          blob(
            [
              [w * x - h * 0.05, h * (0.9 + i * 0.03)],
              [w * x - h * 0.03, h * (0.83 + i * 0.03)],
              [w * x + h * 0.03, h * (0.83 + i * 0.03)],
              [w * x + h * 0.05, h * (0.9 + i * 0.03)],
            ],
            INK.night,
          ) + dot(w * x + h * 0.012, h * (0.853 + i * 0.03), h * 0.006, INK.white),
      )
      .join(''),

  // The ripples flatten as they come nearer: the middle point moves down by 0.085 h a step but the
  // ends by 0.08 h. The first has its middle 0.03 h above its left end, the seventh has both at
  // 0.94 h. The eleven pairs of short strokes climb from lower left to the right as a trail, with
  // lengths that don't scale with the picture. The last argument of both groups turns the object,
  // so that it seems dropped on the sand.
  lowWater: (w, h) =>
    sky(w, h, '#8fa9b8', '#e9dcc3') +
    birds(w * 0.3, h * 0.2, h * 0.05, 4) +
    box(-10, h * 0.34, w + 20, h * 0.05, INK.sea) +
    box(-10, h * 0.39, w + 20, h, '#b59c78') +
    times(7, i =>
      curve(
        [
          [-10, h * (0.46 + i * 0.08)],
          [w * 0.4, h * (0.43 + i * 0.085)],
          [w + 10, h * (0.47 + i * 0.08)],
        ],
        '#94805f',
        3,
        'opacity=".6"',
      ),
    ) +
    times(
      11,
      i =>
        line(
          [
            [w * (0.1 + i * 0.075), h * (0.9 - i * 0.045)],
            [w * (0.1 + i * 0.075) + 8, h * (0.9 - i * 0.045) - 7],
          ],
          INK.night,
          3,
        ) +
        line(
          [
            [w * (0.1 + i * 0.075), h * (0.9 - i * 0.045)],
            [w * (0.1 + i * 0.075) + 10, h * (0.9 - i * 0.045) + 1],
          ],
          INK.night,
          3,
        ),
    ) +
    group(
      w * 0.7,
      h * 0.86,
      Math.min(w, h) * 0.3,
      blob(
        [
          [-0.2, -0.62],
          [0.08, -0.62],
          [0.1, -0.2],
          [0.4, -0.12],
          [0.42, 0],
          [-0.22, 0],
        ],
        INK.brick,
      ),
      -12,
    ) +
    group(
      w * 0.24,
      h * 0.6,
      Math.min(w, h) * 0.3,
      box(-0.34, -0.12, 0.5, 0.2, INK.leaf, 'rx=".07"') +
        box(0.14, -0.06, 0.2, 0.08, INK.leaf) +
        box(0.32, -0.065, 0.06, 0.09, INK.earth),
      14,
    ),

  // Stacks a sandwich from the bottom layer up, on a plate that is drawn first.
  sandwich: (w, h) => {
    const s = Math.min(w * 0.7, h * 0.95)
    // Layers are in units of s above the group's origin, and each starts at or below the top of
    // the one beneath, so no background shows between them. At 600 by 400, s is 380 and the
    // highest point of the bread is 0.56 * 380 = 212.8 above y = 340. The line width 0.04 is in
    // these units too, so a value meant for the full picture would be huge here.
    return (
      sky(w, h, '#6f9aa3', '#b9cdbf') +
      box(-10, h * 0.74, w + 20, h, INK.brick) +
      line(
        [
          [0, h * 0.74],
          [w, h * 0.74],
        ],
        INK.sand,
        5,
      ) +
      oval(w * 0.5, h * 0.86, s * 0.62, s * 0.07, INK.white) +
      group(
        w * 0.5,
        h * 0.85,
        s,
        blob(
          [
            [-0.46, -0.02],
            [-0.48, -0.16],
            [0.48, -0.16],
            [0.46, -0.02],
          ],
          INK.orange,
        ) +
          box(-0.46, -0.2, 0.92, 0.05, INK.cream) +
          shape(
            [
              [-0.5, -0.2],
              [0.5, -0.2],
              [0.42, -0.28],
              [-0.4, -0.28],
            ],
            INK.gold,
          ) +
          blob(
            [
              [-0.44, -0.27],
              [-0.2, -0.34],
              [0.1, -0.29],
              [0.44, -0.34],
              [0.46, -0.26],
            ],
            INK.plum,
          ) +
          blob(
            [
              [-0.46, -0.32],
              [-0.44, -0.48],
              [0, -0.56],
              [0.44, -0.48],
              [0.46, -0.32],
            ],
            INK.orange,
          ) +
          curve(
            [
              [-0.34, -0.46],
              [0, -0.52],
              [0.34, -0.46],
            ],
            INK.gold,
            0.04,
          ),
      )
    )
  },
} satisfies Record<string, Picture>
