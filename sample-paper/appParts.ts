/** Archives that renew parts of the app: its resources, its certificates, and the logic itself. */
import { createPrivateKey, sign } from 'node:crypto'
import { fileURLToPath } from 'node:url'
import { strToU8 } from 'fflate'
import { type Operation, zip } from './answers.ts'
import { type Files, pack } from './archives.ts'
import { keepFolder } from './keptFolder.ts'
import { HYBRID_VERSION, NEWEST_LOGIC, paperSetup } from './paperSetup.ts'
import signingKey from './sampleSigningKey.json' with { type: 'json' }

const folder = (name: string) => keepFolder(fileURLToPath(new URL(`./files/${name}`, import.meta.url)))
const resources = folder('application')
const certificates = folder('certificates')

/** Icons, logos and style sheets. They take the place of the app's whole folder, so they are complete. */
export const applicationArchive: Operation = question => {
  const { hybridVersion = HYBRID_VERSION } = paperSetup(question)
  return zip(pack({ ...contents(resources), 'hybrid/version.txt': strToU8(hybridVersion) }))
}

export const certificateArchive: Operation = question => {
  const { sslCertificateTimestamp } = paperSetup(question)
  return zip(pack(certificateFiles(sslCertificateTimestamp)))
}

/** With their list and their time. */
export function certificateFiles(time: string): Files {
  const list = strToU8(JSON.stringify(certificates.names))
  return { ...contents(certificates), 'list.json': list, 'filetime.txt': strToU8(time) }
}

/** Does as the packaged logic does, under its own version. */
const NEWER_LOGIC = `
export async function startApp(root, properties, packagedLogic) {
  const { startApp } = await packagedLogic()
  startApp(root, { ...properties, bundleVersion: '${NEWEST_LOGIC}' })
}
`

/** The app runs a script only with its signature beside it, made with the key whose public half the app was built with. */
export const logicArchive: Operation = () => {
  const key = createPrivateKey({ key: signingKey, format: 'jwk' })
  const script = strToU8(NEWER_LOGIC)
  const files = ['android.bundle', 'index.ios.bundle'].flatMap(name => [
    [name, script],
    [`${name}.sig`, sign(null, script, key)],
  ])
  return zip(pack(Object.fromEntries(files)), {
    'Content-Disposition': `attachment; filename="bundle_${NEWEST_LOGIC}.zip"`,
  })
}

function contents({ names, read }: ReturnType<typeof keepFolder>): Files {
  return Object.fromEntries(names.map(name => [name, read(name) ?? new Uint8Array()]))
}
