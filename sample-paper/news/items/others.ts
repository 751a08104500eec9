/**
 * Items that are no printed stories: ways to other places, advertisements, and texts that do more than be read. In a
 * text, {pages} stands for the second port, {popular} and {gallery} for items and pictures as a link hands them over.
 */
import { advertCode, advertFrame, adverts } from '../../ads/adverts.ts'
import { SITE } from '../../answers.ts'
import { actions, type Medium, type NewsItem } from './newsItem.ts'

/** Low boxes: each leads to the list that its title names. */
const wayTo = (title: string): NewsItem => ({ title, category: 'Action Block', action: '<hideDate>' })

/**
 * `houseAd` and `networkAd` both spread this and then add an `html` of their own: the frame of the
 * advertisement in one, the unit path '/1234/tidings/inside' in the other. Keys written after the
 * spread win, so either can replace a field without touching its sibling. The first two parts of
 * `byline`, 300 and 250, are the same size that `houseAd` hands to `advertFrame`; change them
 * together, as `smallAd` too repeats its 300,50 in the style of its box. `summary` is a string in
 * `NewsItem`, so the record in it is turned into JSON first, and ##index## leaves here as it is
 * written.
 */
const HOUSE_AD = {
  title: adverts.bicycles.name,
  category: 'Advertisement',
  byline: '300,250,#eeeeee',
  summary: JSON.stringify({ place: 'news-##index##' }),
} as const satisfies NewsItem

/**
 * The gallery of the item `pictures`. `Medium` demands a `URL` and lets any other key through as
 * long as its value is a string, so the compiler won't notice a misspelt `Caption` or
 * `PreviewImage`. Pictures have no `Action`; the three films name one, and it goes with what `URL`
 * holds: the address of an mp4 for videoStream, that of a web page for videoLink, and for
 * videoEmbed no address but a whole iframe. That iframe begins its address with {pages}, while the
 * other entries are built on `SITE`. Captions carry entities, as the `&amp;` of the swan shows, so
 * a bare ampersand doesn't belong in them.
 */
const GALLERY: Medium[] = [
  {
    URL: `${SITE}/news/pictures/swanRide.jpg`,
    Title: 'On the park lake',
    Caption:
      'The swan that joined the ferries on Tuesday is back on its lake &amp; takes no more passengers.',
  },
  {
    URL: `${SITE}/news/pictures/marketHall.jpg`,
    Title: 'Under the market roof',
    Caption:
      'The hall at ten past nine on Monday, when a cleaner on a rope wiped the first of four thousand panes with her sleeve. A beam of sunlight fell sixty feet on to a pyramid of cheese, and trade stopped. Somebody clapped. Behind the soot of six decades a third of the glass is green and blue; the council’s architect thinks that it shows a shoal of herring, but will not swear to it until the north end is done. Cleaning the rest will take until spring. Until then the cheese stands in the shade, its stall sells sun hats, and the traders look up between customers, which has not been good for the change that they give.',
  },
  { URL: `${SITE}/tunnel.mp4`, Action: 'videoStream', Type: 'mp4', Caption: 'Through the tunnel' },
  {
    URL: `${SITE}/advertisement.html`,
    Action: 'videoLink',
    PreviewText: 'The foundry, filmed by a neighbour',
    PreviewImage: `${SITE}/news/pictures/foundry.jpg`,
    PreviewTextColor: '#ffffff',
  },
  {
    URL: '<iframe title="The umbrella stand takes its bow" src="{pages}/services/player.html?film=orchestra" width="100%" height="240" frameborder="0" allow="autoplay; fullscreen" allowfullscreen></iframe>',
    Action: 'videoEmbed',
    PreviewImage: `${SITE}/news/pictures/orchestra.jpg`,
  },
]

/**
 * `items` numbers these from 101 by their place: `toTown` is 101, `houseAd` 107, `shyPicture` 116.
 * An entry put in the middle moves the numbers of all after it, and a hundred fit before the clips
 * begin at 201. Names must differ from those of stories and clips, because all three go into one
 * Map, where the later entry replaces the earlier. `satisfies` checks the shape but keeps the
 * exact names, from which `ItemName` is made; so a name in `lists` that no longer exists here
 * fails to compile. `html` isn't markup everywhere: `networkAd` has a unit path there, `onTheWeb`
 * a bare address.
 */
export const others = {
  toTown: wayTo('Town'),
  toHarbour: wayTo('Harbour'),
  toFootball: wayTo('Football'),
  toSailing: wayTo('Sailing'),
  latestSailing: {
    title: 'Sailing',
    category: 'Action Block',
    action: actions({
      mainAction: { action: 'link_to_category', category: 'Sailing' },
      properties: ['latestArticleImage'],
    }),
  },
  todaysPaper: {
    title: 'Today’s paper',
    category: 'ePaper',
    picture: 'frontPage',
    action: actions({ mainAction: { action: 'openEedition', issue: '{today}', edition: 'Main' } }),
  },
  houseAd: { ...HOUSE_AD, html: advertFrame('bicycles', '{pages}', '300', '250') },
  smallAd: {
    title: adverts.tea.name,
    category: 'Advertisement',
    byline: '300,50',
    html: `<div style="width: 300px; height: 50px">${advertCode('tea', '{pages}')}</div>`,
  },
  networkAd: {
    ...HOUSE_AD,
    html: '/1234/tidings/inside',
    action: actions({ properties: ['loadNativeAd', 'loadNativeAd-dfp'] }),
  },

  pictures: {
    title: 'The week in pictures, and one film',
    category: 'News',
    picture: 'swanRide',
    summary: 'A swan, a tunnel, and a cheese in the first sunlight for sixty years.',
    html: '<p>What our photographers brought back this week, when they brought back themselves.</p>',
    action: actions({ icons: [{ action: 'openGallery' }, { action: 'share' }] }),
    gallery: GALLERY,
  },
  /** A text with all that a text can ask the app for. */
  questions: {
    title: 'Five questions about the bridge, and who can answer them',
    category: 'News',
    kicker: 'The crossing',
    picture: 'bridgeFromAfar',
    byline: 'Ottoline Marsh',
    html: `<p>What does it weigh, who may cross, and where has the ferry gone? Press, and read on.</p>
      <div class="native_ad" unitId="/1234/tidings/inside" provider="dfp" width="300" height="250"></div>
      <p><a href="local://openMostPopularArticle?position=0&amp;data={popular}">Most read this morning</a></p>
      <p><a href="local://openMostPopularGallery?data={gallery}">Pictures of the crossing</a></p>
      <iframe title="Where the ferries go" src="{pages}/news/ferries.html" width="##width##px" height="##height##" frameborder="0"></iframe>
      <div class="native_ad" unitId="/1234/tidings/ios" provider="dfp" os="ios" width="300" height="50"></div>
      <p><button onclick="window.ReactNativeWebView.postMessage(JSON.stringify({
        type: 'SET_CUSTOM_EMBED',
        content: { embed: '&lt;p&gt;The next ferry leaves at ten past.&lt;/p&gt;', height: 120 }
      }))">Keep the next ferry in sight</button></p>
      <iframe title="The ferryman’s last trip" src="{pages}/services/player.html?film=ferryman" width="100%" height="200" frameborder="0" allow="autoplay; fullscreen" allowfullscreen></iframe>
      <iframe title="A post" src="{pages}/services/post.html" width="100%" height="40" frameborder="0" scrolling="no"></iframe>
      <script src="{pages}/services/posts.js"></script>
      <div id="advert" style="height: 60px">${advertCode('tea', '{pages}')}</div>
      <form action="{pages}/services/vote.html" method="post" target="votes">
        Will it come down by Friday? <button name="vote" value="yes">Yes</button> <button name="vote" value="no">No</button>
      </form>
      <iframe title="The vote so far" name="votes" width="100%" height="60" frameborder="0"></iframe>
      <p>Mrs Dowd, the bridge master, answers the other two on the ferry steps, at noon.</p>`,
    resources: { url_top_story: `${SITE}/news/top-stories.html` },
  },
  onTheWeb: {
    title: 'Where the ferries go',
    category: 'Harbour',
    summary: 'Every landing, as it is this morning.',
    html: `${SITE}/news/ferries.html`,
    action: 'share,saveForLater,loadUrlInArticle',
  },
  onlyThere: {
    title: 'The paper on your wrist',
    category: 'News',
    summary: 'Headlines for the few seconds at a tram stop.',
    html: '<p>For those who have a watch that can read.</p>',
    action: actions({ icons: [{ action: 'share' }], properties: ['os-ios'] }),
  },
  /** Its picture comes late, as that of `lostPicture` never comes and that of `shyPicture` at the second call. */
  lateFerry: {
    title: 'Ferry waits for the last passenger, who was asleep on it',
    category: 'Harbour',
    picture: 'late',
    html: '<p>The crew looked everywhere but in the lifeboat. The ferry left at 9.40 with an apology and a blanket.</p>',
  },
  lostPicture: {
    title: 'Photographer wanted',
    category: 'Harbour',
    picture: 'lost',
    html: '<p>The last one was seen walking backwards on the north quay. The camera is dry.</p>',
  },
  shyPicture: {
    title: 'Seal keeps its place in the post office queue',
    category: 'Harbour',
    picture: 'shy',
    html: '<p>It is third now. Nobody has asked what it wants to send.</p>',
  },
} satisfies Record<string, NewsItem>
