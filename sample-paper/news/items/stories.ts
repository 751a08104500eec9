/**
 * The stories of the news, by a short name each. Most were printed too: they take their texts from the printed article
 * with the same title. The order settles the items' numbers, so new ones go to the end.
 */
import { actions, type NewsItem } from './newsItem.ts'

/**
 * By their place `bridge` is 1, `wheel` 2 and `glacier` 36, with feeds 1001, 1002 and 1036; the
 * next story gets 37. No more than sixty fit, since `newsFlash` already has 61. `printedText`
 * finds an article only by its exact title with entities decoded, so a straight apostrophe in
 * place of the curly one in “From the referee’s little book” would find nothing. Renaming a key
 * breaks the rows of `lists` that use it, which the compiler reports because `satisfies` keeps the
 * names. `action` comes in both forms: JSON from `actions` in `bridge`, plain words in `tunnel`.
 */
export const stories = {
  bridge: {
    title: 'The bridge that would not come down',
    category: 'News',
    kicker: 'The crossing',
    picture: 'liftBridge',
    isUpdated: true,
    isBreaking: true,
    action: actions({
      icons: [
        { action: 'share' },
        { action: 'saveForLater' },
        { action: 'loadExternalURL', url: 'https://www.ellory.example/landing.html' },
        { action: 'link_to_category', category: 'Harbour' },
        { action: 'openEedition', issue: '{today}', edition: 'Main' },
      ],
      fullpage_icons: [{ action: 'share' }, { action: 'saveForLater' }],
    }),
  },
  wheel: {
    title: 'One old wheel, and forty people who think they can make it',
    category: 'News',
    kicker: 'The crossing',
    picture: 'foundry',
    byline: 'Reed &amp; Moss',
  },
  tunnel: {
    title: 'Two valleys meet under a mountain, and shake hands',
    category: 'News',
    kicker: 'World',
    picture: 'tunnel',
    isUpdated: true,
    action: 'share,openGallery,share,saveForLater',
  },
  pebbles: {
    title: 'An election decided by two pebbles and a dog',
    category: 'News',
    kicker: 'World',
    picture: 'pebbleVote',
  },
  slowTrain: {
    title: 'Minister takes the slow train, and the slow train wins',
    category: 'News',
    kicker: 'The country',
    picture: 'slowTrain',
  },
  census: {
    title: 'The village that counted itself',
    category: 'News',
    picture: 'village',
    action: 'share,saveForLater,premiumArticle',
  },
  library: { title: 'The library that walks', category: 'News', kicker: 'World', picture: 'camels' },
  clocks: { title: 'A capital with two noons tries to settle on one', category: 'News', kicker: 'World' },
  silence: {
    title: 'An island that lets its silence by the hour',
    category: 'News',
    picture: 'silentIsland',
  },

  nightBus: {
    title: 'On the last bus home, nobody is allowed to be alone with a book',
    category: 'Town',
    kicker: 'Between the theatre, the hospital and the very last stop on the hill, long after midnight',
    picture: 'nightBus',
  },
  marrow: { title: 'Marrow war on the allotments ends in soup', category: 'Town', picture: 'marrow' },
  roof: {
    title: 'Traders discover that their roof is made of glass',
    category: 'Town',
    picture: 'marketHall',
  },
  buttons: { title: 'A street for the woman who sold buttons', category: 'Town', picture: 'buttons' },
  books: {
    title: 'Eleven thousand books come home',
    category: 'Town',
    picture: 'books',
    isUpdated: true,
  },
  loaf: { title: 'Bakers agree at last on what a loaf weighs', category: 'Town', picture: 'loaf' },
  queue: { title: 'In praise of the queue', category: 'Town', kicker: 'Opinion' },
  orchestra: {
    title: 'An orchestra of lost property',
    category: 'Town',
    kicker: 'Culture',
    picture: 'orchestra',
  },
  floodPlay: {
    title: 'The play goes on, up to its knees',
    category: 'Town',
    kicker: 'Culture',
    picture: 'stage',
  },
  tonight: {
    title: 'Tonight in town',
    category: 'Town',
    summary: 'Eight o’clock, if the ferry is on time',
    action: 'isSchedule,notClickable,<hideDate>',
  },

  keeper: {
    title: 'After thirty-one years, the lighthouse has a keeper again',
    category: 'Harbour',
    picture: 'lighthouse',
  },
  ferryman: {
    title: 'The man who has crossed the river a quarter of a million times',
    category: 'Harbour',
    picture: 'ferryman',
  },
  ropeworks: {
    title: 'The ropeworks that belongs to the people who pull',
    category: 'Harbour',
    picture: 'ropewalk',
  },
  river: {
    title: 'The Wend, from the first drop to the last',
    category: 'Harbour',
    kicker: 'The long read',
    picture: 'riverPanorama',
  },
  ships: { title: 'Ships expected today', category: 'Harbour', action: 'share' },
  jam: { title: 'A jar of jam is good money again', category: 'Harbour', picture: 'jamJars' },

  final: {
    title: 'Ellory reach the final, by way of the car park',
    category: 'Football',
    kicker: 'The cup',
    picture: 'football',
    isUpdated: true,
  },
  goalkeeper: {
    title: '“I would kick it again”',
    category: 'Football',
    picture: 'goalkeeper',
    byline: 'Gil Farraday (gil@tidings.example), Ida Moss (ida.moss@sport.tidings.example)',
  },
  league: { title: 'First division', category: 'Football', action: 'share' },
  results: { title: 'Yesterday', category: 'Football', action: 'share,<hideDate>' },
  referee: { title: 'From the referee’s little book', category: 'Football' },

  rowing: {
    title: 'Nurses beat the university by a length, on their way to work',
    category: 'Sailing',
    kicker: 'Rowing',
    picture: 'racingEight',
  },
  swimmer: {
    title: 'She swims to Ostmer every year, and takes the ferry back',
    category: 'Sailing',
    picture: 'swimmer',
  },
  facts: { title: 'What goes past in a day', category: 'Sailing', action: 'share' },

  winter: {
    title: 'A winter alone at nine hundred metres',
    category: '~Archive',
    kicker: 'The long read',
    picture: 'hut',
  },
  moths: {
    title: 'The moth that everyone had seen and nobody had noticed',
    category: '~Archive',
    kicker: 'Science',
    picture: 'moth',
  },
  glacier: {
    title: 'The glacier that rings like a bell',
    category: '~Archive',
    kicker: 'Science',
    picture: 'glacier',
  },
} satisfies Record<string, NewsItem>
