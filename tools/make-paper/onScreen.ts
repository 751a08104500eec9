/**
 * What the articles have on a screen, and not on the printed page: captions where the page had no room for them, and
 * links. A picture without a caption would take the first lines of the text for its own.
 */
/** By the articles' names. */
export const captions: Record<string, string> = {
  overdue: 'Home again: some of the eleven thousand.',
  loaf: 'Eight hundred grams, by common consent.',
  names: 'Every one of them sold over the same counter.',
  clocks: 'Eleven minutes apart: the two noons of Corvanna.',
  queue: 'Nobody is in front of you for ever.',
  letters: 'In law a facility, in practice a swan.',
  obituary: 'Barnaby Crewe, with winter on his cart.',
  jam: 'Small change.',
  film: 'The village in which nobody locks a door.',
  choir: 'The Salt Side Choir, one voice short of human.',
  poem: 'The harbour at low water.',
  rowing: 'The night shift, on its way to the ward.',
  quoits: 'The chapel’s weathercock, which has kept the secret for a week.',
  cheese: 'Both valleys, one counter.',
  sandwich: 'To be eaten in the sea, at kilometre eleven.',
  riddles: 'The answers are on the other side of the toast.',
  lastword: 'The night desk, between the last page and the first van.',
  plough: 'Hilda, under her own name.',
  bell: 'It rings an E, and a little under.',
  goat: 'The inspector’s report, shortly before it was filed.',
  smalls: 'One careful owner. Buyer collects.',
  thanks: 'The parish kitchen, on the day after.',
  notices: 'The chapel wall, where the valley reads its post.',
  domino: 'Mrs Lister does not need to look.',
  lanterns: 'Tarnhead’s ash tree, in the eleventh week without the sun.',
  diary: 'He had been there for some time.',
  northletters: 'Gerald, who is a cow.',
  northlast: 'The last seat on the last bus.',
}

/** They stand before everything else in the text. */
export const pictureFirst = ['lanterns']

/** Stories that go on elsewhere without saying under which word. */
export const hiddenSlugs = ['Sheep']

/** Markup at the end of the text; `{issue}` stands for the day's issue. */
export const endings: Record<string, string> = {
  keeper: '<p class="abody">The lamp’s hours, and those of the ferries: www.harbour.org.</p>',
  choir: `<img src="B02_0/img/code_1.png" width="120" height="120" qrcode title="https://www.harbour.org/choir" onload="void 0"/><p class="paragraph">Sing to the choirmaster, and be heard.</p>`,
  loaf: `<p class="abody"><img class="imgInline" src="A01_0/img/picture_4.jpg" width="32" height="50"/> <a class="pageref" myonclick="art_getJumpId('A08', '{issue}', 'A08_0.pdf.0', '3')">What it costs in jam</a></p>`,
}
