/** Callers join paths as they like; here they are brought to the one form that the device knows. */

export function devicePath(path: string): string {
  const names = path.split('/').filter(name => name !== '' && name !== '.')
  if (!path.startsWith('/') || names.includes('..')) throw new Error(`This is no path on the device: ${path}`)
  return `/${names.join('/')}`
}

/** Both take paths in the device's form. */
export const folderOf = (path: string) => path.slice(0, path.lastIndexOf('/')) || '/'
export const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1)

export const isWithin = (path: string, folder: string) =>
  path === folder || folder === '/' || path.startsWith(`${folder}/`)
