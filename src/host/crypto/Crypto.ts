/** Digests and ciphers that answer at once: addresses are built synchronously, which the browser's own crypto can't serve. */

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
  /** Whether `signature` was made over `data` with the private half of this key (Ed25519, all in Base64 but the data). */
  verify(data: Uint8Array, signature: string, publicKey: string): Promise<boolean>
}
