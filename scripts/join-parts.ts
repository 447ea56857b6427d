/** Code or texts that are always needed together. */
export interface Part {
  /** Compressed, in bytes. */
  size: number
  /** The screens, windows and other pieces loaded on demand that can't do without it. */
  neededBy: Set<string>
  imports: Set<Part>
}

/** Joins parts into files. What those need who must load little is one of its own. */
export function joinForAll<One extends Part>(parts: One[], screens: Set<string>, apart: Set<string>): One[][] {
  const isApart = ({ neededBy }: One) => [...neededBy].some((need) => apart.has(need))
  return [
    parts.filter(isApart),
    ...joinParts(
      parts.filter((part) => !isApart(part)),
      screens,
    ),
  ]
}

/** What one more file costs a screen: as much as so many bytes for which it has no use, which take 60 ms at 10 Mbit/s. */
const FILE = 75_000
/** Windows and tabs are waited for less often than screens. */
const BESIDE = 0.1

interface File<One> {
  parts: One[]
  size: number
  isNeeded: boolean[]
}

/**
 * Joins parts into files, as long as that spares those who need several of them more than it costs the others: over a
 * long line a browser, which asks for six at a time, waits for their number more than for their size.
 */
function joinParts<One extends Part>(parts: One[], screens: Set<string>): One[][] {
  const needs = [...new Set(parts.flatMap(({ neededBy }) => [...neededBy]))]
  const weights = needs.map((need) => (screens.has(need) ? 1 : BESIDE))
  const files = parts.map(
    (part): File<One> => ({ parts: [part], size: part.size, isNeeded: needs.map((need) => part.neededBy.has(need)) }),
  )
  const fileOf = new Map<Part, File<One>>(files.map((file) => [file.parts[0] as One, file]))

  const gain = (one: File<One>, other: File<One>): number => {
    let sum = 0
    for (const [at, weight] of weights.entries()) {
      if (one.isNeeded[at] && other.isNeeded[at]) sum += weight * FILE
      else if (one.isNeeded[at]) sum -= weight * other.size
      else if (other.isNeeded[at]) sum -= weight * one.size
    }
    return sum
  }
  const gains = new Map(files.map((one, at) => [one, new Map(files.slice(at + 1).map((two) => [two, gain(one, two)]))]))
  for (;;) {
    const [one, other] = best(gains)
    if (!one || !other) return [...gains.keys()].map((file) => file.parts)
    if (leadsAround(one, other, fileOf) || leadsAround(other, one, fileOf)) {
      gains.get(one)?.set(other, 0)
      continue
    }
    one.parts.push(...other.parts)
    one.size += other.size
    one.isNeeded = one.isNeeded.map((needed, at) => needed || other.isNeeded[at] === true)
    for (const part of other.parts) fileOf.set(part, one)
    gains.delete(other)
    for (const [file, others] of gains) {
      others.delete(other)
      if (file === one) for (const each of others.keys()) others.set(each, gain(one, each))
      else if (others.has(one)) others.set(one, gain(file, one))
    }
  }
}

function best<One>(gains: Map<One, Map<One, number>>): [One?, One?] {
  let found: [One?, One?] = []
  let most = 0
  for (const [one, others] of gains)
    for (const [other, gain] of others)
      if (gain > most) {
        found = [one, other]
        most = gain
      }
  return found
}

/** Whether a file imports another one by way of a third: joined, the two and the third would wait for each other. */
function leadsAround<One extends Part>(from: File<One>, to: File<One>, fileOf: Map<Part, File<One>>): boolean {
  const seen = new Set<File<One> | Part>([from])
  const follow = (parts: Part[], isFirst: boolean): boolean =>
    parts.some((part) =>
      [...part.imports].some((imported) => {
        const file = fileOf.get(imported)
        if (file === to) return !isFirst
        if (seen.has(file ?? imported)) return false
        seen.add(file ?? imported)
        return follow(file?.parts ?? [imported], false)
      }),
    )
  return follow(from.parts, true)
}
