/** Digests and ciphers that answer at once: addresses are built synchronously, which the browser's own crypto can't serve. */
import { cbc } from '@noble/ciphers/aes.js'
import { md5 } from '@noble/hashes/legacy.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { decodeBase64, encodeBase64 } from './base64.ts'

export interface Crypto {
  /** Lower-case hexadecimal; texts count as UTF-8. */
  md5(data: string | Uint8Array): string
  sha256(data: string | Uint8Array): string
  /** AES-256 in CBC mode with PKCS#7 padding. */
  aesEncrypt(data: Uint8Array, key: Uint8Array, iv: Uint8Array): Uint8Array
  aesDecrypt(data: Uint8Array, key: Uint8Array, iv: Uint8Array): Uint8Array
  toBase64(data: string | Uint8Array): string
  fromBase64(text: string): Uint8Array
  uuid(): string
  randomBytes(count: number): Uint8Array
  /**
   * Whether `signature` was made over `data` with the private half of this key (Ed25519, all in Base64 but the data).
   * Rejects when the key itself is none.
   */
  verify(data: Uint8Array, signature: string, publicKey: string): Promise<boolean>
}

export const crypto: Crypto = {
  md5: data => bytesToHex(md5(toBytes(data))),
  sha256: data => bytesToHex(sha256(toBytes(data))),
  aesEncrypt: (data, key, iv) => cbc(key, iv).encrypt(data),
  aesDecrypt: (data, key, iv) => cbc(key, iv).decrypt(data),
  toBase64: data => encodeBase64(toBytes(data)),
  fromBase64: decodeBase64,
  uuid,
  randomBytes: count => globalThis.crypto.getRandomValues(new Uint8Array(count)),
  verify,
}

const toBytes = (data: string | Uint8Array) => (typeof data === 'string' ? utf8ToBytes(data) : data)

/** Not the browser's own `randomUUID`: pages that came over plain http lack it. */
function uuid(): string {
  const bytes = crypto.randomBytes(16)
  const view = new DataView(bytes.buffer)
  view.setUint8(6, (view.getUint8(6) & 0x0f) | 0x40) // version 4
  view.setUint8(8, (view.getUint8(8) & 0x3f) | 0x80) // the standard's variant
  return bytesToHex(bytes).replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
}

async function verify(data: Uint8Array, signature: string, publicKey: string): Promise<boolean> {
  const { subtle } = globalThis.crypto
  const key = await subtle.importKey('raw', copyOf(decodeBase64(publicKey)), 'Ed25519', false, ['verify'])
  let signed: Uint8Array<ArrayBuffer>
  try {
    signed = copyOf(decodeBase64(signature))
  } catch {
    return false
  }
  return subtle.verify('Ed25519', key, signed, copyOf(data))
}

/** The browser's crypto refuses bytes that lie in shared memory. */
const copyOf = (bytes: Uint8Array) => new Uint8Array(bytes)
