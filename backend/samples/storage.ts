import { sampleFile, textFile } from '../media'

const HANDBOOK = `---
owner: Olivia
---
# Service handbook

Greet by name, answer within a minute, and say **when** something will be ready.

| Drink | Minutes |
| --- | --- |
| Egg coffee | 6 |
| Cold brew | 1 |
`

const PRICES = `sku,name,price
CF-01,"Egg coffee, hot",45000
CF-02,Cold brew,39000
CF-03,Coconut coffee,49000
`

const SCRIPT = `import { readFile } from 'node:fs/promises'

/** Counts the cups that a day's list names. */
export async function countCups(path: string): Promise<number> {
  const lines = (await readFile(path, 'utf8')).split('\\n')
  return lines.filter((line) => line.startsWith('cup')).length
}
`

const DEMO_PDF = `%PDF-1.1
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 300 140]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>endobj
4 0 obj<</Length 48>>stream
BT /F1 18 Tf 40 70 Td (Menu of the month) Tj ET
endstream endobj
5 0 obj<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>endobj
trailer<</Root 1 0 R>>
`

/** The sample files by path. */
export function sampleStorage(): Map<string, Uint8Array<ArrayBuffer>> {
  const text = (content: string) => textFile('', content).bytes
  return new Map([
    ['agents/lotus-care/SOUL.md', text('# Soul\n\nWarm, short, honest.')],
    ['agents/lotus-care/memory/2026-12-30.md', text('Customers ask about the opening hours on holidays.')],
    ['agents/lotus-care/memory/2026-12-31.md', text('Two cups were spilled; both were made again.')],
    ['agents/lotus-orders/SOUL.md', text('# Soul\n\nPrecise and quick.')],
    ['reports/2026/december/count-cups.ts', text(SCRIPT)],
    ['reports/2026/december/cups of the day #1.log', text('cup 08:01\ncup 08:03\ntea 08:04\n')],
    ['reports/menu.pdf', text(DEMO_PDF)],
    ['reports/prices.csv', text(PRICES)],
    ['handbook.md', text(HANDBOOK)],
    ['shop.json', text('{\n  "name": "Lotus Coffee",\n  "seats": 42\n}\n')],
    ['media/tet-menu.jpg', sampleFile('tet-menu.jpg').bytes],
    ['media/pour-over.webm', sampleFile('pour-over.webm').bytes],
    ['system/keep.cfg', text('retention=90d\n')],
  ])
}
