/** Base64 of bytes. Newer browsers do it themselves, a hundred times faster; the others only know it for texts. */

type NativeEncoder = { toBase64?: () => string }
type NativeDecoder = { fromBase64?: (text: string) => Uint8Array }

/** More arguments than this in one call overflow the stack on some phones. */
const CHUNK = 0x2000

export function encodeBase64(bytes: Uint8Array): string {
  const native = bytes as NativeEncoder
  if (native.toBase64) return native.toBase64()
  let characters = ''
  for (let start = 0; start < bytes.length; start += CHUNK) {
    characters += String.fromCharCode(...bytes.subarray(start, start + CHUNK))
  }
  return btoa(characters)
}

export function decodeBase64(text: string): Uint8Array {
  const native = Uint8Array as NativeDecoder
  if (native.fromBase64) return native.fromBase64(text)
  return Uint8Array.from(atob(text), character => character.charCodeAt(0))
}
