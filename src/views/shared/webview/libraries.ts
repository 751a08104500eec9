/** The libraries that web documents bring along, as Base64 texts. The second needs the first. */
import jQuery from 'jquery/dist/jquery.min.js?url&inline'
import lettering from 'lettering.js/index.js?url&inline'

const contentOf = (dataAddress: string) => dataAddress.slice(dataAddress.indexOf(',') + 1)

export const jQueryBase64 = contentOf(jQuery)
export const letteringBase64 = contentOf(lettering)
