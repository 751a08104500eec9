/*
 * Holds the synchronous digests, AES and Base64 against fixed values that other programs give too,
 * so that a change of library can't alter the results unnoticed. Base64 runs twice, with the
 * browser's own methods and with them deleted, because the code picks its way anew on each call.
 * Random identifiers are checked by their form, signatures by a published example and spoilt
 * variants of it.
 */
import { hexToBytes } from '@noble/hashes/utils.js'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { crypto } from './Crypto.ts'

const utf8 = (text: string) => new TextEncoder().encode(text)

test('digests are those of the UTF-8 bytes, in lower-case hexadecimal', () => {
  expect(crypto.md5('Grüße')).toBe('49c5f675b49037b6044b803ac9d1a6d7')
  expect(crypto.sha256('abc')).toBe('ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad')
})

test('AES-256 in CBC mode gives the same bytes as other programs, and takes them back', () => {
  const key = utf8('0123456789abcdef0123456789abcdef')
  const iv = utf8('fedcba9876543210')
  const sealed = crypto.aesEncrypt(utf8('A01_0,A02_0'), key, iv)
  expect(crypto.toBase64(sealed)).toBe('plEyeaTQ+AwH4WwfXzx8Nw==')
  expect(crypto.aesDecrypt(sealed, key, iv)).toEqual(utf8('A01_0,A02_0'))
  // The 11 bytes of text are padded to one block of 16. Without the first byte 15 are left, which
  // is no whole number of blocks.
  expect(() => crypto.aesDecrypt(sealed.subarray(1), key, iv)).toThrow()
})

describe.each(['with', 'without'])("Base64 %s the browser's own conversion of bytes", own => {
  const natives = [
    [Uint8Array.prototype, 'toBase64'],
    [Uint8Array, 'fromBase64'],
  ] as const
  // Taken while the tests are being collected, before any of them deletes a method. Where the
  // browser lacks one, its entry is undefined and nothing is put back.
  const kept = natives.map(([owner, name]) => Object.getOwnPropertyDescriptor(owner, name))
  afterEach(() => {
    for (const [index, [owner, name]] of natives.entries()) {
      if (kept[index]) Object.defineProperty(owner, name, kept[index])
    }
  })

  test('is standard Base64 of any bytes, there and back', () => {
    if (own === 'without') for (const [owner, name] of natives) Reflect.deleteProperty(owner, name)
    expect(crypto.toBase64('Grüße')).toBe('R3LDvMOfZQ==')
    // More than one chunk of 8192, so the fallback's loop runs twice, for 8192 and 1809 bytes. The
    // values wrap at 256, and since 7 is odd every byte value occurs.
    const bytes = Uint8Array.from({ length: 10_001 }, (_, index) => index * 7)
    expect(crypto.fromBase64(crypto.toBase64(bytes))).toEqual(bytes)
    expect(() => crypto.fromBase64('no Base64!')).toThrow()
  })
})

test('uuids are random ones of version 4, also on pages that came over plain http', () => {
  // A `uuid` that leaned on the browser's method would throw here, as it would where that method
  // is missing.
  vi.spyOn(globalThis.crypto, 'randomUUID').mockImplementation(() => {
    throw new Error('not in this page')
  })
  const uuids = Array.from({ length: 100 }, crypto.uuid)
  for (const uuid of uuids)
    expect(uuid).toMatch(/^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/)
  expect(new Set(uuids).size).toBe(100)
})

describe('an Ed25519 signature', () => {
  // The second example of RFC 8032.
  const key = crypto.toBase64(hexToBytes('3d4017c3e843895a92b70aa74d1b7ebc9c982ccf2ec4968cc0cd55f12af4660c'))
  const signature = crypto.toBase64(
    hexToBytes(
      '92a009a9f0d4cab8720e820b5f642540a2b27b5416503f8fb3762223ebdb69da' +
        '085ac1e43e15996e458f3613d0f11d8c387b2eaeb4302aeeb00d291612bb0c00',
    ),
  )
  const signed = Uint8Array.of(0x72)

  // 40 characters of Base64 are 30 bytes instead of 64: they decode, and the browser's check
  // answers false. "<html>" fails earlier, in decoding, and must give false too instead of
  // rejecting.
  test.each([
    ['holds for the data it was made over', signed, signature, true],
    ['does not hold for other data', Uint8Array.of(0x73), signature, false],
    ['does not hold when cut short', signed, signature.slice(0, 40), false],
    ['does not hold when it is no Base64', signed, '<html>', false],
  ])('%s', async (_, data, given, expected) => {
    expect(await crypto.verify(data, given, key)).toBe(expected)
  })
})
