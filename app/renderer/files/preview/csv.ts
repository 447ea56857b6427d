interface CsvTable {
  header: string[]
  rows: string[][]
}

/** Reads a table for looking at: commas within quotes stay in their cell, the quotes themselves go. */
export function readCsv(content: string): CsvTable | undefined {
  const [header, ...rows] = content.split('\n').filter(Boolean).map(cellsOf)
  return header && { header, rows }
}

function cellsOf(line: string): string[] {
  const cells: string[] = []
  let cell = ''
  let isQuoted = false
  for (const character of line) {
    if (character === '"') isQuoted = !isQuoted
    else if (character === ',' && !isQuoted) {
      cells.push(cell.trim())
      cell = ''
    } else cell += character
  }
  return [...cells, cell.trim()]
}
