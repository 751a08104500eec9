/**
 * Packs the icons that nearly every start shows into small fonts, which come with the app's script: nobody waits for a whole
 * icon font to see the way to the menu. An icon that is missing here is drawn all the same, once its font has come.
 */
import { readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import subsetFont from 'subset-font'

const ICONS = {
  FontAwesome: ['home', 'times', 'play-circle'],
  MaterialIcons: ['add', 'arrow-back', 'arrow-forward', 'close', 'search', 'share', 'tune', 'view-module'],
  MaterialCommunityIcons: [
    ...['check', 'chevron-down', 'chevron-up', 'close', 'information', 'menu', 'menu-down', 'menu-up'],
    // Papers choose one of these for the stories that readers save.
    ...['bookmark', 'bookmark-outline', 'heart', 'heart-outline', 'star', 'star-outline'],
    // On the first of a month these are the only way to the issues before.
    ...['chevron-left', 'chevron-right'],
    // Who has begun to hear an article in a tunnel sees how to silence it.
    ...['pause', 'play'],
  ],
}

const pathOf = (file: string) => fileURLToPath(new URL(`../${file}`, import.meta.url))
const PACKAGE = 'node_modules/react-native-vector-icons'

const packed = Object.entries(ICONS).map(async ([family, names]) => {
  const all: Record<string, number> = JSON.parse(
    readFileSync(pathOf(`${PACKAGE}/glyphmaps/${family}.json`), 'utf8'),
  )
  const codes = Object.fromEntries(names.map(name => [name, all[name] ?? Number.NaN]))
  const letters = String.fromCodePoint(...Object.values(codes))
  const font = await subsetFont(readFileSync(pathOf(`${PACKAGE}/Fonts/${family}.ttf`)), letters, {
    targetFormat: 'woff2',
  })
  return [family, { codes, font: font.toString('base64') }]
})

const content = JSON.stringify(Object.fromEntries(await Promise.all(packed)), null, 2)
writeFileSync(pathOf('src/host/icons/commonIcons.json'), `${content}\n`)
