interface CsvTable {
  header: string[]
  rows: string[][]
}

/** Parses CSV for display: commas within quotes don't separate cells, and the quotes are removed. */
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
