/** The newsstand's own: the paper's server learns it with each request. */
const VERSION = '1.0.0'

export const getVersion = (): string => VERSION
