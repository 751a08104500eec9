/**
 * The libraries that web documents bring along for papers' own scripts, as Base64 texts. The second needs the first. They run
 * before anything is painted, wherever in a document they stand.
 */
import jQuery from 'jquery/dist/jquery.min.js?url&inline'
import lettering from 'lettering.js/index.js?url&inline'

const contentOf = (dataAddress: string) => dataAddress.slice(dataAddress.indexOf(',') + 1)

/** Scripts, or attributes with some. */
export const mayUseLibraries = (markup: string): boolean => /<script|jQuery|\$[(.]/i.test(markup)

export const jQueryBase64 = contentOf(jQuery)
export const letteringBase64 = contentOf(lettering)
