/** Films of a few seconds for the list that plays one after the other, and the player that is in their texts. */
import { readFileSync } from 'node:fs'
import { javascript, SITE } from '../../answers.ts'
import type { NewsItem } from './newsItem.ts'

const PLAYER = readFileSync(new URL('./player.js', import.meta.url), 'utf8')

export const playerScript = () => javascript(PLAYER)

/** Lists joined by commas can't name the first one. */
const ACTION = JSON.stringify({
  mainAction: { action: 'isHtml5VideoStream' },
  icons: [{ action: 'share' }, { action: 'saveForLater' }],
})

function clip(number: number, film: string, title: string): NewsItem {
  return {
    title,
    category: 'Clips',
    picture: film,
    source: `${SITE}/advertisement.html`,
    action: ACTION,
    html: `<div id="film-${number}" data-film="{pages}/news/clips/${film}.mp4" data-height="360" data-width="640"></div>
<script src="{pages}/news/player.js"></script>
<script>
Meride.initEmbed({ embedID: ${number}, width: 640 });
</script>`,
  }
}

export const clips = {
  ferryClip: clip(1, 'ferryman', 'Across the river, without the waiting'),
  finalClip: clip(2, 'football', 'The goal from the car park'),
  orchestraClip: clip(3, 'orchestra', 'The umbrella stand takes its bow'),
} satisfies Record<string, NewsItem>
