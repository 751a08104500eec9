/**
 * The libraries that web documents bring along for papers' own scripts, as Base64 texts. The second needs the first. They run
 * before anything is painted, wherever in a document they stand.
 */
import jQuery from 'jquery/dist/jquery.min.js?raw'
import lettering from 'lettering.js/index.js?url&inline'

/** Scripts, or attributes with some. */
export const mayUseLibraries = (markup: string): boolean => /<script|jQuery|\$[(.]/i.test(markup)

/** As such a text from the beginning it would add half as much again to the app's script, which comes compressed. */
export const jQueryBase64 = btoa(jQuery)
export const letteringBase64 = lettering.slice(lettering.indexOf(',') + 1)
