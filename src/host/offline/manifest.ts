/** The name that the app installs under can come with the request. */
import { appFile } from './appFiles.ts'

export const MANIFEST = '/manifest.webmanifest'

export async function namedManifest(address: string, name: string | null): Promise<Response> {
  const file = await appFile(new Request(address))
  return name && file.ok ? Response.json({ ...(await file.json()), name, short_name: name }) : file
}
