/**
 * Ships the files that are packaged with the app, under `/packaged/`: the sample paper's icons, style sheets and certificates,
 * to be copied onto the device at its first start, and fonts for papers that bring none of their own.
 */
import { createHash } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'
import { certificateFiles } from '../sample-paper/appParts.ts'
import { keepFolder } from '../sample-paper/keptFolder.ts'
import { EDITED } from '../sample-paper/paperSetup.ts'

const RESOURCES = 'sample-paper/files/application'
/** These would stand over other papers. The sample paper sends its own. */
const LOGOS = ['hybrid/header/', 'code/images/article-banner.png']

/** Merriweather in an older version of the package: the later ones are seven times as large. */
const FONTS = {
  'DroidKufi-Bold.ttf': 'noto-kufi-arabic/700Bold/NotoKufiArabic_700Bold.ttf',
  'DroidKufi-Regular.ttf': 'noto-kufi-arabic/400Regular/NotoKufiArabic_400Regular.ttf',
  'Merriweather-Bold.otf': 'merriweather/Merriweather_700Bold.ttf',
  'Merriweather-Light.otf': 'merriweather/Merriweather_300Light.ttf',
  'Merriweather-Regular.otf': 'merriweather/Merriweather_400Regular.ttf',
  'Nunito-Bold.ttf': 'nunito/700Bold/Nunito_700Bold.ttf',
  'Nunito-Light.ttf': 'nunito/300Light/Nunito_300Light.ttf',
  'Nunito-Regular.ttf': 'nunito/400Regular/Nunito_400Regular.ttf',
  'OpenSans-Bold.ttf': 'open-sans/700Bold/OpenSans_700Bold.ttf',
  'OpenSans-Light.ttf': 'open-sans/300Light/OpenSans_300Light.ttf',
  'OpenSans-Regular.ttf': 'open-sans/400Regular/OpenSans_400Regular.ttf',
}

const root = fileURLToPath(new URL('..', import.meta.url))

export function packagedFiles(): Plugin {
  return {
    name: 'packaged-files',
    configureServer(server) {
      const packaged = collectFiles()
      server.middlewares.use('/packaged', async (request, response) => {
        const name = decodeURIComponent(request.url?.slice(1).replace(/\?.*/, '') ?? '')
        const content = (await packaged).get(name)
        response.statusCode = content ? 200 : 404
        response.end(content)
      })
    },
    async generateBundle() {
      for (const [name, source] of await collectFiles()) {
        this.emitFile({ type: 'asset', fileName: `packaged/${name}`, source })
      }
    },
  }
}

/** With the list by which the app finds them. */
async function collectFiles(): Promise<Map<string, Uint8Array>> {
  const fonts = Object.entries(FONTS).map(([name, file]) => [
    `fonts/${name}`,
    `node_modules/@expo-google-fonts/${file}`,
  ])
  const resources = keepFolder(join(root, RESOURCES))
    .names.filter(file => !LOGOS.some(logo => file.startsWith(logo)))
    .map(file => [`application/${file}`, `${RESOURCES}/${file}`])
  const files = new Map<string, Uint8Array>()
  for (const [name = '', file = ''] of [...fonts, ...resources])
    files.set(name, await readFile(join(root, file)))
  for (const [name, content] of Object.entries(certificateFiles(String(EDITED)))) {
    files.set(`certs/${name}`, content)
  }
  const build = createHash('sha256')
  for (const [name, content] of files) build.update(name).update(content)
  const list = { build: build.digest('hex'), names: [...files.keys()] }
  return files.set('files.json', Buffer.from(JSON.stringify(list)))
}
