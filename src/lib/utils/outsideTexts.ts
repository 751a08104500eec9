/**
 * The longest texts that the app takes over from links, pages and servers. Most of them travel in the address of every later
 * request, and a server refuses addresses that are too long: one such text would keep the reader from the paper for good.
 */

/** Tokens, names and passwords. */
const LONGEST_CREDENTIAL = 2000
/** Names of papers, issues and editions, which also become names of folders. */
const LONGEST_NAME = 255

export const isSaneCredential = (text: string): boolean => text.length <= LONGEST_CREDENTIAL
export const isSaneName = (text: string): boolean => text.length <= LONGEST_NAME
