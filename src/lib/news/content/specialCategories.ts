/** Items with these categories are no texts. Ids from the first one on are no real categories. */
export const SPECIAL_CATEGORIES = { advertisement: 7777, linkToCategory: 8888, edition: 9999 } as const
