/*
 * Puts sample texts and rows through FolivoxToDTO and, for all but titles and the server's index,
 * through DTOToFolivox and back. What is read the second time has to equal what was read the first
 * time, so a field that one side drops or puts in another place shows up. Where the written form
 * itself matters, for extras and issues, that is compared too.
 */
import { expect, test } from 'vitest'
import { Box } from '../../store/model/Box'
import { ExtraLink } from '../../store/model/ExtraLink'
import { PageJump } from '../../store/model/PageJump'
import { DTOToFolivox } from './DTOToFolivox'
import { FolivoxToDTO } from './FolivoxToDTO'

/**
 * The last but one of these, 620.5, is the page's width. Its fraction would be lost if the
 * measures were cut to whole numbers like those of the boxes.
 */
const MEASURES = '612,792,400,520,300,0,0,1,2,0,0,3,4,5,6,7,8,9,10,620.5,800'

// Parts between the @ signs can be empty: in the fourth row nothing stands between them, so there
// are no measures, but still a title. In the last row the third part begins with another word than
// "title" and is not taken for one.
test.each([
  ['', 0, false, false],
  ['1,40,60,300,200', 1, false, false],
  [`1,40,60,300,200;2,340,60,30,20@${MEASURES}`, 2, true, false],
  ['1,40,60,300,200@@title,40,60,300,40', 1, false, true],
  [`@${MEASURES}@title,40,60,300,40`, 0, true, true],
  [`@${MEASURES}@headline,40,60,300,40`, 0, true, false],
])("the place %j holds %i boxes, the page's measures: %s, a title: %s", (text, count, measured, titled) => {
  const boxes = FolivoxToDTO.dbBoxesToDTO(text)
  const info = FolivoxToDTO.dbBoxesInfoToDTO(text)
  const titleBox = FolivoxToDTO.dbTitleBoxToDTO(text)
  // The text has left before top and Box takes top first: 1,40,60,300,200 becomes Box(1, 60, 40,
  // 300, 200).
  expect(boxes).toEqual([new Box(1, 60, 40, 300, 200), new Box(2, 60, 340, 30, 20)].slice(0, count))
  expect(info?.getPageWidth()).toBe(measured ? 620.5 : undefined)
  expect(titleBox?.getTop()).toBe(titled ? 60 : undefined)

  const stored = DTOToFolivox.boxesAndInfoDTOtoDb(boxes, info, titleBox)
  expect(FolivoxToDTO.dbBoxesToDTO(stored)).toEqual(boxes)
  expect(FolivoxToDTO.dbBoxesInfoToDTO(stored)).toEqual(info)
  expect(FolivoxToDTO.dbTitleBoxToDTO(stored)).toEqual(titleBox)
})

// Broken JSON and null count as no jumps, but an empty keyword with an empty object is still a
// jump, with every field at its default.
test.each([
  ['', []],
  ['[]', []],
  ['{"A bridge":', []],
  ['null', []],
  ['{"A bridge":{"to":"A03"}}', [new PageJump('A bridge', '', 'A03')]],
  [
    '{"The \\"deal\\"":{"from":"A1","to":"B2","type":"slug","artid":"art_5.xml","articlefrom":"art_6.xml"},"":{}}',
    [new PageJump('The "deal"', 'A1', 'B2', 'slug', '5', '6'), new PageJump()],
  ],
])('the jumps %j are read, and read again after they are written', (text, jumps) => {
  expect(FolivoxToDTO.dbPageJumpsToDTO(text)).toEqual(jumps)
  expect(FolivoxToDTO.dbPageJumpsToDTO(DTOToFolivox.pageJumpsDTOtoDb(jumps))).toEqual(jumps)
})

test("a page's extras are read, and read again after they are written, without those that are cut off", () => {
  const link = 'url,10,20,30,40,612,792,https%3A%2F%2Fpaper.example%2F%3Fa%2Cb,https://paper.example/icon.png'
  // The third extra has seven fields, one too few, and is dropped.
  const extras = FolivoxToDTO.dbExtralinksToDTOs(`${link};page,1,2,3,4,612,792,B01;page,1,2,3,4,612,792`)
  const [position, size, pdfSize] = [
    { left: 1, top: 2 },
    { width: 3, height: 4 },
    { width: 612, height: 792 },
  ]
  expect(extras).toHaveLength(2)
  expect(extras[1]).toEqual(new ExtraLink('page', 'B01', '', position, size, pdfSize))
  const stored = DTOToFolivox.extralinksDTOtoDb(extras)
  // The missing image address is written as an empty field, hence the comma at the end.
  expect(stored).toBe(`${link};page,1,2,3,4,612,792,B01,`)
  expect(FolivoxToDTO.dbExtralinksToDTOs(stored)).toEqual(extras)
  expect(FolivoxToDTO.dbExtralinksToDTOs('')).toEqual([])
})

test("a title loses the printed page's styles, not its signs", () => {
  // The line break has to leave a space, or "Salt" and "&" would run together. The escaped b is
  // text and not a tag, so it stays.
  const title = 'Salt<br/>&amp; <span class="red">pep<i>per</i></span> &lt;b&gt; &#8364;5'
  expect(FolivoxToDTO.dbArticleToDTO({ title }).getTitle()).toBe('Salt & pepper <b> €5')
})

test('an issue is read, and written as it was', () => {
  const row = {
    issueId: 3,
    issue: '20240305',
    downtime: 17,
    updated: 1,
    paper: 'smp',
    mtime: '20240304 23:05:06',
  }
  const issue = FolivoxToDTO.dbIssueToDTO(row)
  expect(issue.getModifyTime()).toBe(Date.UTC(2024, 2, 4, 23, 5, 6) / 1000)
  // The keys of the row stand in the order in which issueDTOtoDb lists its values.
  expect(DTOToFolivox.issueDTOtoDb(issue)).toEqual(Object.values(row))
  for (const updated of [0, null, '1', true])
    expect(FolivoxToDTO.dbIssueToDTO({ updated }).isUpdated()).toBe(false)
})

test('records of the index whose names lead out of the issue are passed over', () => {
  // Only the first name is a plain file name. Of the two entries that are added behind the names,
  // neither is a record.
  const names = ['A01_0', '', '.', '..', '../A02_0', 'a/b', 'a\\b']
  const index = [...names.map(filename => ({ filename, w: '612', h: 792 })), null, 'A03_0']
  const pages = FolivoxToDTO.parseIndex(index)
  expect(pages.map(page => [page.getFilename(), page.getFrameWidth(), page.getFrameHeight()])).toEqual([
    ['A01_0', 612, 792],
  ])
})
