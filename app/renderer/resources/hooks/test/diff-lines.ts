interface LinePair {
  before: string
  after: string
  changed: boolean
}

/** Pairs the lines of two texts by their position. The shorter text is filled up with empty lines. */
export function diffLinesByIndex(before: string, after: string): LinePair[] {
  const left = before.split('\n')
  const right = after.split('\n')
  return Array.from({ length: Math.max(left.length, right.length) }, (_, index) => {
    const pair = { before: left[index] ?? '', after: right[index] ?? '' }
    return { ...pair, changed: pair.before !== pair.after }
  })
}
