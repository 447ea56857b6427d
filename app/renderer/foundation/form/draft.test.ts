import { expect, test } from 'vitest'
import { rowKey } from '@/foundation/data/row-keys'
import { arrive, arrivePart, begin, type Draft, isDirty, lose, only, read, type, valuesOver } from './draft'

interface Row {
  id?: string
  /** Such as the variant of an order line. Several rows may have the same key. */
  key?: string
  /** `text` is edited only by the user, `note` only by a colleague. */
  text: string
  note: string
}

interface Values {
  mine: number
  theirs: number
  ours: number
  count: number
  unit: string
  tags: string[]
  /** The property names are chosen by users. */
  named: Record<string, number>
  rows: Row[]
}

const TOGETHER = [['count', 'unit']] as const

/** The expected state of a row at the end. */
interface Fate {
  text: string
  note: string
  isOut?: boolean
  /** Removed by a colleague. The row is kept only if the user has edited it. */
  mayBeOut?: boolean
}

/** Simulates a form, the record on the server, and a colleague who edits the record at the same time. */
function startSession(seed: number) {
  const random = randomFrom(seed)
  const upTo = (count: number) => Math.floor(random() * count)
  const pick = <One>(list: readonly One[]) => list[upTo(list.length)] as One
  const hasIds = random() < 0.5
  const hasKeys = !hasIds && random() < 0.5
  let last = 0
  const next = () => String(++last)
  const fates = new Map<string, Fate>()
  const fateOf = ({ text }: Row) => fates.get(text) ?? { text: '', note: '' }
  function row(text: string, rest: Partial<Row>): Row {
    fates.set(text, { text, note: '' })
    return { ...rest, ...(hasKeys && { key: pick(['a', 'b']) }), text, note: '' }
  }
  const storedRow = (text: string) => row(text, hasIds ? { id: next() } : {})
  let stored: Values = {
    mine: 0,
    theirs: 0,
    ours: 0,
    count: 1,
    unit: 'hours',
    tags: ['a'],
    named: { mine: 1, theirs: 1 },
    rows: [storedRow('old 1'), storedRow('old 2')],
  }
  const reading = () => structuredClone(stored)
  const store = (values: Values) => {
    const sent = structuredClone(values)
    stored = {
      ...sent,
      rows: sent.rows.map((one) => ({ ...(hasIds && { id: next() }), ...one, text: one.text.trim() })),
    }
  }

  let draft: Draft<Values> = begin(reading())
  let sent: Draft<Values> | undefined
  let isPart = false
  /** A save that timed out at a proxy, but is still stored by the server later. */
  let late: Draft<Values> | undefined
  let hasJumped = false
  const story: string[] = []
  const typed = { mine: 0, theirs: 0, named: { mine: 1, theirs: 1 } as Record<string, number | undefined> }

  const edit = (change: Partial<Values>) => {
    draft = type(draft, { ...draft.typed, ...change })
  }
  const somebodyElse = (change: Partial<Values>) => {
    stored = { ...stored, ...change }
  }
  const moved = (rows: Row[]) => {
    const one = pick(rows)
    return one ? rows.filter((other) => other !== one).toSpliced(upTo(rows.length), 0, one) : rows
  }
  function rename(named: Record<string, number>, name: 'mine' | 'theirs') {
    const value = pick([undefined, 1, 2])
    typed.named[name] = value
    const { [name]: _, ...others } = named
    return { named: value === undefined ? others : { ...others, [name]: value } }
  }

  const steps = {
    typeNumber() {
      typed.mine = pick([0, 1, 2])
      edit({ mine: typed.mine })
      return typed.mine
    },
    typeShared: () => edit({ ours: pick([0, 1, 2]) }),
    typeCount: () => edit({ count: pick([1, 3]) }),
    typeTag: () => edit({ tags: pick([['a'], ['a', 'b'], ['b'], []]) }),
    typeNamed: () => edit(rename(draft.typed.named, 'mine')),
    addRow() {
      const text = `mine ${next()}`
      const { rows } = draft.typed
      edit({ rows: rows.toSpliced(upTo(rows.length + 1), 0, row(text, {})) })
      return text
    },
    writeRow() {
      const { rows } = draft.typed
      const one = pick(rows)
      if (!one) return
      const fate = fateOf(one)
      fate.text = `edited ${next()}`
      fates.set(fate.text, fate)
      edit({ rows: rows.map((other) => (other === one ? { ...one, text: fate.text } : other)) })
      return `${one.text} > ${fate.text}`
    },
    removeRow() {
      const one = pick(draft.typed.rows)
      if (!one) return
      fateOf(one).isOut = true
      edit({ rows: draft.typed.rows.filter((other) => other !== one) })
      return one.text
    },
    moveRow: () => edit({ rows: moved(draft.typed.rows) }),
    colleague() {
      typed.theirs = pick([0, 1, 2])
      const text = `theirs ${next()}`
      somebodyElse({
        theirs: typed.theirs,
        ours: pick([stored.ours, 0, 1, 2]),
        ...pick([{}, { count: 30, unit: 'minutes' }]),
        ...rename(stored.named, 'theirs'),
        rows: [...stored.rows, storedRow(text)],
      })
      return text
    },
    colleagueAtRows() {
      const one = pick(stored.rows)
      if (!one) return
      const fate = fateOf(one)
      // With keys, a row that was removed and replaced by one with the same key would count as edited.
      const what = pick(hasKeys ? ['write', 'move'] : ['write', 'move', 'remove'])
      if (what === 'write') fate.note = `note ${next()}`
      if (what === 'remove') fate.mayBeOut = true
      const rows = stored.rows.map((other) => (other === one ? { ...one, note: fate.note } : other))
      const others = stored.rows.filter((other) => other !== one)
      somebodyElse({ rows: { write: rows, remove: others, move: moved(stored.rows) }[what] ?? rows })
      return `${what} ${one.text}`
    },
    look() {
      if (sent) return
      const keys = new Map(draft.typed.rows.map((one) => [one.text, rowKey(one)]))
      draft = read(draft, reading(), TOGETHER)
      // An input would lose the focus if the key of its row changed.
      hasJumped ||= draft.typed.rows.some((one) => keys.has(one.text) && keys.get(one.text) !== rowKey(one))
    },
    save() {
      if (sent) return 'waits'
      // Forms whose rows have no ids always save all of their fields.
      isPart = hasIds && random() < 0.2
      sent = isPart ? only(draft, ['mine', 'tags']) : draft
      return isPart ? 'some' : 'all'
    },
    answer: () => settle(pick(['done', 'refused', 'lost', 'missed', 'late'])),
  }

  function settle(how: 'done' | 'refused' | 'lost' | 'missed' | 'late') {
    if (late) store(valuesOver(late, reading(), TOGETHER))
    late = undefined
    if (!sent) return
    // Here a save reads and writes the record at once. In reality, its revision detects changes in between.
    const saved = valuesOver(sent, reading(), TOGETHER)
    if (how === 'done' || how === 'lost') store(saved)
    if (how === 'late') late = sent
    if (how === 'done') draft = (isPart ? arrivePart : arrive)(draft, sent, saved, TOGETHER)
    else if (how !== 'refused') draft = lose(draft, sent)
    sent = undefined
    if (how !== 'refused') draft = read(draft, reading(), TOGETHER)
    return how
  }

  return {
    play(count: number) {
      for (let step = 0; step < count; step += 1) {
        const name = pick(Object.keys(steps) as (keyof typeof steps)[])
        story.push([name, steps[name]() ?? ''].join(' '))
      }
      settle('done')
      steps.look()
      isPart = false
      sent = draft
      settle('done')
      steps.look()
    },
    get end() {
      const { rows, ...others } = stored
      const wrong = [...new Set(fates.values())].filter((fate) => {
        const { text, note, isOut, mayBeOut } = fate
        const [found, twice] = rows.filter((one) => fateOf(one) === fate)
        // Without ids, a late save may restore an older version of a row that the colleague has removed.
        if (twice) return hasIds || !mayBeOut || (found?.text !== text && twice.text !== text)
        // A late save may restore a row that both have removed, or that the colleague has edited. The form then shows
        // it.
        if (!found || isOut) return isOut ? found && !mayBeOut && !note : !mayBeOut
        return found.text !== text || (!mayBeOut && found.note !== note)
      })
      const isShown =
        JSON.stringify(draft.typed.rows.map(({ text }) => text)) === JSON.stringify(rows.map(({ text }) => text))
      return { story, typed, stored: others, isDirty: isDirty(draft), isShown, hasJumped, wrong }
    },
  }
}

/** Returns the same numbers for the same seed. */
function randomFrom(seed: number) {
  let state = seed
  return () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4_294_967_296
  }
}

// Each local run tests other sessions. In CI they are fixed, because a random failure would block unrelated work.
const SEED = Number(process.env.SEED ?? (process.env.CI ? 1 : Date.now() % 1_000_000))

test('random sessions: the form shows what is stored, and no edit is lost, undone or duplicated', { retry: 0 }, () => {
  for (let seed = SEED; seed < SEED + Number(process.env.SESSIONS ?? 3_000); seed += 1) {
    const session = startSession(seed)
    session.play(14)
    const { story, stored, typed, ...end } = session.end
    const told = `SEED=${seed}: ${story.join(', ')}`
    expect(end, told).toEqual({ isDirty: false, isShown: true, hasJumped: false, wrong: [] })
    expect(stored, told).toMatchObject({ mine: typed.mine, theirs: typed.theirs })
    expect(stored.named, told).toEqual(typed.named)
    expect(`${stored.count} ${stored.unit}`, told).toMatch(/^(1 hours|3 hours|30 minutes|[13] minutes)$/)
  }
})

test('keeps the trailing spaces that the server has trimmed, so that the user can continue to type', () => {
  const sent = type(begin({ text: 'Be kind.' }), { text: 'Be kind. ' })
  const next = read(arrive(sent, sent, sent.typed), { text: 'Be kind.' })
  expect(next).toMatchObject({ typed: { text: 'Be kind. ' }, hasChanged: false })
  expect(isDirty(next)).toBe(false)
})

test.each([
  ['one of two equal rows was removed', ['a', 'a', 'b'], [1, 2]],
  ['a row was removed and added again', ['a', 'b'], [1, 'a']],
])('keeps each row once after a lost response: %s', (_, texts, kept) => {
  const rowsOf = (list: string[]) => list.map((text) => ({ text }))
  const begun = begin({ rows: rowsOf(texts) })
  const rows = kept.flatMap((one) => begun.stored.rows[Number(one)] ?? { text: String(one) })
  const sent = type(begun, { rows: [...rows, { text: 'c' }] })
  const now = sent.typed.rows.map(({ text }) => text)
  // Whether the save was stored or not. A colleague has added the last row.
  for (const stored of [now, texts]) {
    const { typed } = read(lose(sent, sent), { rows: rowsOf([...stored, 'd']) })
    expect(typed.rows.map(({ text }) => text).toSorted()).toEqual([...now, 'd'].toSorted())
  }
})

test.each([0, 1])(
  'keeps one of two equal rows if each user has removed one: the user has removed row %s',
  (removed) => {
    const row = { key: 'beans', quantity: 1 }
    const begun = begin({ rows: [row, row] })
    const typed = { rows: begun.stored.rows.toSpliced(removed, 1) }
    expect(read(type(begun, typed), { rows: [row] }).typed).toEqual(typed)
  },
)

test.each([
  [0, 0],
  [0, 1],
  [1, 0],
  [1, 1],
])(
  'keeps the edited one of two equal rows if the user removes row %s and a colleague edits row %s',
  (removed, changed) => {
    const rowsOf = (counts: number[]) => counts.map((count) => ({ key: 'beans', price: 9, count }))
    const begun = begin({ rows: rowsOf([1, 1]) })
    const typed = type(begun, { rows: begun.stored.rows.toSpliced(removed, 1) })
    const now = { rows: rowsOf(changed === 0 ? [2, 1] : [1, 2]) }
    for (const { rows } of [valuesOver(typed, now), read(typed, now).typed])
      expect(rows.map(({ count }) => count)).toEqual([2])
  },
)

test('gives each row a key of its own, so that a click never removes two rows', () => {
  const row = (count: number) => ({ key: 'beans', count })
  const begun = begin({ rows: [row(1), row(2)] })
  const sent = type(begun, { rows: [...begun.stored.rows.slice(1), row(3), row(3)] })
  const { typed } = read(lose(sent, sent), { rows: [row(2), row(3), row(3)] })
  expect(new Set(typed.rows.map(rowKey)).size).toBe(3)
})
