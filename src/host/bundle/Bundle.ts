/** What ships with the app: the files packaged with it, and the logic that runs, which a fetched one can replace. */
import { createStore, get, set } from 'idb-keyval'
import { crypto } from '../crypto/Crypto.ts'
import { files } from '../files/Files.ts'
import { type PackagedList, packagedAddress } from './packagedFiles.ts'

/** Empty texts for the packaged logic. */
export type LogicChoice = {
  path: string
  /** The version of the app for which it was fetched. */
  appVersion: string
  /** Starts that may have failed, for nobody has seen them succeed. */
  doubtfulStarts?: number
}

/** Packaged files go by names such as "fonts/Nunito-Bold.ttf". */
export interface Bundle {
  /** The logic that the next start runs. */
  chosenLogic(): Promise<LogicChoice>
  chooseLogic(choice: LogicChoice): Promise<void>
  /** The app was built with the key that newer logic must be signed with. */
  takesNewLogic(): boolean
  /** Refuses a script unless the publisher's signature lies beside it, under its name and ".sig". */
  readLogic(path: string): Promise<Uint8Array<ArrayBuffer>>
  restart(): void
  readPackaged(name: string): Promise<Uint8Array<ArrayBuffer>>
  /** Copies a packaged folder, under its own name, into a directory. */
  copyPackaged(folder: string, directory: string): Promise<void>
  /**
   * Copies all packaged files into the main bundle's directory, where apps for iOS read them; once a build. To be called
   * at the start.
   */
  fillMainBundle(): Promise<void>
}

const area = createStore('bundle', 'values')
export const PACKAGED_LOGIC: LogicChoice = { path: '', appVersion: '' }

/** The public half of the key that signs the logic, in Base64. Without it the app takes none but the packaged one. */
const signingKey = (): string => import.meta.env.VITE_LOGIC_KEY ?? ''

export const bundle: Bundle = {
  chosenLogic: async () => (await get<LogicChoice>('logic', area)) ?? PACKAGED_LOGIC,
  chooseLogic: choice => set('logic', choice, area),
  takesNewLogic: () => signingKey() !== '',
  async readLogic(path) {
    const key = signingKey()
    if (!key) throw new Error('The app was built without the key that signs its logic')
    const [script, signature] = await Promise.all([files.readBytes(path), files.readBytes(`${path}.sig`)])
    if (await crypto.verify(script, crypto.toBase64(signature), key)) return new Uint8Array(script)
    throw new Error(`The signature of ${path} is not valid`)
  },
  restart: () => location.reload(),

  async readPackaged(name) {
    const answer = await fetch(packagedAddress(name))
    if (!answer.ok) throw new Error(`No file "${name}" is packaged with the app`)
    return new Uint8Array(await answer.arrayBuffer())
  },

  async copyPackaged(folder, directory) {
    const { names } = await packagedList()
    const inside = names.filter(name => name.startsWith(`${folder}/`))
    if (inside.length === 0) throw new Error(`No folder "${folder}" is packaged with the app`)
    await copyFiles(inside, directory)
  },

  async fillMainBundle() {
    const { build, names } = await packagedList()
    if ((await get('main bundle', area)) === build) return
    await copyFiles(names, files.directories.mainBundle)
    await set('main bundle', build, area)
  },
}

async function packagedList(): Promise<PackagedList> {
  return JSON.parse(new TextDecoder().decode(await bundle.readPackaged('files.json')))
}

async function copyFiles(names: readonly string[], directory: string): Promise<void> {
  await Promise.all(
    names.map(async name => files.write(`${directory}/${name}`, await bundle.readPackaged(name))),
  )
}
