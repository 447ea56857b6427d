import { expect, test } from 'vitest'
import { rowKey } from '@/foundation/data/row-keys'
import {
  confirmPartialSave,
  confirmSave,
  createDraft,
  type Draft,
  isDirty,
  markUnconfirmed,
  mergeForSave,
  pickFields,
  setValues,
  syncStored,
} from './draft'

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
interface ExpectedRow {
  text: string
  note: string
  isRemoved?: boolean
  /** Removed by a colleague. The row is kept only if the user has edited it. */
  mayBeRemoved?: boolean
}

/** Simulates a form, the record on the server, and a colleague who edits the record at the same time. */
function startSession(seed: number) {
  const random = randomFrom(seed)
  const randomBelow = (count: number) => Math.floor(random() * count)
  const pick = <One>(list: readonly One[]) => list[randomBelow(list.length)] as One
  const hasIds = random() < 0.5
  const hasKeys = !hasIds && random() < 0.5
  let last = 0
  const next = () => String(++last)
  const expectedRows = new Map<string, ExpectedRow>()
  const expectedOf = ({ text }: Row) => expectedRows.get(text) ?? { text: '', note: '' }
  function row(text: string, rest: Partial<Row>): Row {
    expectedRows.set(text, { text, note: '' })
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
  const loadStored = () => structuredClone(stored)
  const store = (values: Values) => {
    const sent = structuredClone(values)
    stored = {
      ...sent,
      rows: sent.rows.map((one) => ({ ...(hasIds && { id: next() }), ...one, text: one.text.trim() })),
    }
  }

  let draft: Draft<Values> = createDraft(loadStored())
  let sent: Draft<Values> | undefined
  let isPart = false
  /** A save that timed out at a proxy, but is still stored by the server later. */
  let lateSave: Draft<Values> | undefined
  let hasNewKey = false
  const log: string[] = []
  const typed = { mine: 0, theirs: 0, named: { mine: 1, theirs: 1 } as Record<string, number | undefined> }

  const edit = (change: Partial<Values>) => {
    draft = setValues(draft, { ...draft.values, ...change })
  }
  const editAsColleague = (change: Partial<Values>) => {
    stored = { ...stored, ...change }
  }
  const withMovedRow = (rows: Row[]) => {
    const one = pick(rows)
    return one ? rows.filter((other) => other !== one).toSpliced(randomBelow(rows.length), 0, one) : rows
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
    typeNamed: () => edit(rename(draft.values.named, 'mine')),
    addRow() {
      const text = `mine ${next()}`
      const { rows } = draft.values
      edit({ rows: rows.toSpliced(randomBelow(rows.length + 1), 0, row(text, {})) })
      return text
    },
    writeRow() {
      const { rows } = draft.values
      const one = pick(rows)
      if (!one) return
      const expected = expectedOf(one)
      expected.text = `edited ${next()}`
      expectedRows.set(expected.text, expected)
      edit({ rows: rows.map((other) => (other === one ? { ...one, text: expected.text } : other)) })
      return `${one.text} > ${expected.text}`
    },
    removeRow() {
      const one = pick(draft.values.rows)
      if (!one) return
      expectedOf(one).isRemoved = true
      edit({ rows: draft.values.rows.filter((other) => other !== one) })
      return one.text
    },
    moveRow: () => edit({ rows: withMovedRow(draft.values.rows) }),
    colleague() {
      typed.theirs = pick([0, 1, 2])
      const text = `theirs ${next()}`
      editAsColleague({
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
      const expected = expectedOf(one)
      // With keys, a row that was removed and replaced by one with the same key would count as edited.
      const what = pick(hasKeys ? ['write', 'move'] : ['write', 'move', 'remove'])
      if (what === 'write') expected.note = `note ${next()}`
      if (what === 'remove') expected.mayBeRemoved = true
      const rows = stored.rows.map((other) => (other === one ? { ...one, note: expected.note } : other))
      const others = stored.rows.filter((other) => other !== one)
      editAsColleague({ rows: { write: rows, remove: others, move: withMovedRow(stored.rows) }[what] ?? rows })
      return `${what} ${one.text}`
    },
    refetch() {
      if (sent) return
      const keys = new Map(draft.values.rows.map((one) => [one.text, rowKey(one)]))
      draft = syncStored(draft, loadStored(), TOGETHER)
      // An input would lose the focus if the key of its row changed.
      hasNewKey ||= draft.values.rows.some((one) => keys.has(one.text) && keys.get(one.text) !== rowKey(one))
    },
    save() {
      if (sent) return 'waits'
      // Forms whose rows have no ids always save all of their fields.
      isPart = hasIds && random() < 0.2
      sent = isPart ? pickFields(draft, ['mine', 'tags']) : draft
      return isPart ? 'some' : 'all'
    },
    answer: () => settle(pick(['done', 'refused', 'lost', 'missed', 'late'])),
  }

  function settle(how: 'done' | 'refused' | 'lost' | 'missed' | 'late') {
    if (lateSave) store(mergeForSave(lateSave, loadStored(), TOGETHER))
    lateSave = undefined
    if (!sent) return
    // Here a save reads and writes the record at once. In reality, its revision detects changes in between.
    const saved = mergeForSave(sent, loadStored(), TOGETHER)
    if (how === 'done' || how === 'lost') store(saved)
    if (how === 'late') lateSave = sent
    if (how === 'done') draft = (isPart ? confirmPartialSave : confirmSave)(draft, sent, saved, TOGETHER)
    else if (how !== 'refused') draft = markUnconfirmed(draft, sent)
    sent = undefined
    if (how !== 'refused') draft = syncStored(draft, loadStored(), TOGETHER)
    return how
  }

  return {
    play(count: number) {
      for (let step = 0; step < count; step += 1) {
        const name = pick(Object.keys(steps) as (keyof typeof steps)[])
        log.push([name, steps[name]() ?? ''].join(' '))
      }
      settle('done')
      steps.refetch()
      isPart = false
      sent = draft
      settle('done')
      steps.refetch()
    },
    get end() {
      const { rows, ...others } = stored
      const wrong = [...new Set(expectedRows.values())].filter((expected) => {
        const { text, note, isRemoved, mayBeRemoved } = expected
        const [found, twice] = rows.filter((one) => expectedOf(one) === expected)
        // Without ids, a late save may restore an older version of a row that the colleague has removed.
        if (twice) return hasIds || !mayBeRemoved || (found?.text !== text && twice.text !== text)
        // A late save may restore a row that both have removed, or that the colleague has edited. The form then shows
        // it.
        if (!found || isRemoved) return isRemoved ? found && !mayBeRemoved && !note : !mayBeRemoved
        return found.text !== text || (!mayBeRemoved && found.note !== note)
      })
      const isShown =
        JSON.stringify(draft.values.rows.map(({ text }) => text)) === JSON.stringify(rows.map(({ text }) => text))
      return { log, typed, stored: others, isDirty: isDirty(draft), isShown, hasNewKey, wrong }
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
    const { log, stored, typed, ...end } = session.end
    const message = `SEED=${seed}: ${log.join(', ')}`
    expect(end, message).toEqual({ isDirty: false, isShown: true, hasNewKey: false, wrong: [] })
    expect(stored, message).toMatchObject({ mine: typed.mine, theirs: typed.theirs })
    expect(stored.named, message).toEqual(typed.named)
    expect(`${stored.count} ${stored.unit}`, message).toMatch(/^(1 hours|3 hours|30 minutes|[13] minutes)$/)
  }
})

test('keeps the trailing spaces that the server has trimmed, so that the user can continue to type', () => {
  const sent = setValues(createDraft({ text: 'Be kind.' }), { text: 'Be kind. ' })
  const next = syncStored(confirmSave(sent, sent, sent.values), { text: 'Be kind.' })
  expect(next).toMatchObject({ values: { text: 'Be kind. ' }, changedByOthers: false })
  expect(isDirty(next)).toBe(false)
})

test.each([
  ['one of two equal rows was removed', ['a', 'a', 'b'], [1, 2]],
  ['a row was removed and added again', ['a', 'b'], [1, 'a']],
])('keeps each row once after a lost response: %s', (_, texts, kept) => {
  const rowsOf = (list: string[]) => list.map((text) => ({ text }))
  const initial = createDraft({ rows: rowsOf(texts) })
  const rows = kept.flatMap((one) => initial.stored.rows[Number(one)] ?? { text: String(one) })
  const sent = setValues(initial, { rows: [...rows, { text: 'c' }] })
  const now = sent.values.rows.map(({ text }) => text)
  // Whether the save was stored or not. A colleague has added the last row.
  for (const stored of [now, texts]) {
    const { values } = syncStored(markUnconfirmed(sent, sent), { rows: rowsOf([...stored, 'd']) })
    expect(values.rows.map(({ text }) => text).toSorted()).toEqual([...now, 'd'].toSorted())
  }
})

test.each([0, 1])(
  'keeps one of two equal rows if each user has removed one: the user has removed row %s',
  (removed) => {
    const row = { key: 'beans', quantity: 1 }
    const initial = createDraft({ rows: [row, row] })
    const typed = { rows: initial.stored.rows.toSpliced(removed, 1) }
    expect(syncStored(setValues(initial, typed), { rows: [row] }).values).toEqual(typed)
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
    const initial = createDraft({ rows: rowsOf([1, 1]) })
    const typed = setValues(initial, { rows: initial.stored.rows.toSpliced(removed, 1) })
    const now = { rows: rowsOf(changed === 0 ? [2, 1] : [1, 2]) }
    for (const { rows } of [mergeForSave(typed, now), syncStored(typed, now).values])
      expect(rows.map(({ count }) => count)).toEqual([2])
  },
)

test('gives each row a key of its own, so that a click never removes two rows', () => {
  const row = (count: number) => ({ key: 'beans', count })
  const initial = createDraft({ rows: [row(1), row(2)] })
  const sent = setValues(initial, { rows: [...initial.stored.rows.slice(1), row(3), row(3)] })
  const { values } = syncStored(markUnconfirmed(sent, sent), { rows: [row(2), row(3), row(3)] })
  expect(new Set(values.rows.map(rowKey)).size).toBe(3)
})

test('applies an edit to only one of two equal rows if its response was lost', () => {
  const row = (count: number) => ({ key: 'beans', count })
  const begun = createDraft({ rows: [row(1), row(1)] })
  const sent = setValues(begun, {
    rows: begun.stored.rows.map((one, index) => (index === 0 ? { ...one, count: 5 } : one)),
  })
  // A colleague has added the last row.
  const { values } = syncStored(markUnconfirmed(sent, sent), { rows: [row(5), row(1), row(7)] })
  expect(values.rows.map(({ count }) => count)).toEqual([5, 1, 7])
})
