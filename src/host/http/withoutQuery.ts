/** An address for messages, which end up in logs: queries and user parts carry passwords and tokens. */
export const withoutQuery = (url: string) => url.replace(/[?#].*/s, '').replace(/\/\/[^/]*@/, '//')
