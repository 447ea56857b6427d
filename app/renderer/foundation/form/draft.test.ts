import { expect, test } from 'vitest'
import { arrive, begin, type Draft, isDirty, lose, read, type, valuesOver } from './draft'

interface Row {
  id?: string
  mark?: string
  text: string
  kind: string
}

interface Values {
  mine: number
  theirs: number
  ours: number
  count: number
  unit: string
  tags: string[]
  rows: Row[]
}

const TOGETHER = [['count', 'unit']] as const

/** The server's record, of which each reading makes rows with marks of their own. */
function startSession(seed: number) {
  const random = randomFrom(seed)
  const pick = <One>(list: readonly One[]) => list[Math.floor(random() * list.length)] as One
  const hasIds = random() < 0.5
  let last = 0
  const next = () => String(++last)
  const row = (text: string): Row => ({ ...(hasIds && { id: next() }), text, kind: 'call' })
  let stored: Values = {
    mine: 0,
    theirs: 0,
    ours: 0,
    count: 1,
    unit: 'hours',
    tags: ['a'],
    rows: [row('old 1'), row('old 2')],
  }
  const reading = (): Values => ({
    ...structuredClone(stored),
    rows: stored.rows.map((one) => ({ ...one, mark: `read ${next()}` })),
  })
  const store = (sent: Values) => {
    stored = {
      ...structuredClone(sent),
      rows: sent.rows.map(({ mark, ...one }) => ({ ...(hasIds && { id: next() }), ...one, text: one.text.trim() })),
    }
  }

  let draft: Draft<Values> = begin(reading())
  let sent: Draft<Values> | undefined
  const story: string[] = []
  const gone = new Set<string>()
  const kept = new Set(['old 1', 'old 2'])
  const typed = { mine: 0, theirs: 0 }

  function edit(change: Partial<Values>) {
    draft = type(draft, { ...draft.typed, ...change })
  }
  function replace(before: string, after: string) {
    kept.delete(before)
    gone.add(before)
    kept.add(after)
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
    addRow() {
      const text = `mine ${next()}`
      kept.add(text)
      edit({ rows: [...draft.typed.rows, { mark: `new ${next()}`, text, kind: 'call' }] })
      return text
    },
    writeRow() {
      const { rows } = draft.typed
      if (rows.length === 0) return
      const index = Math.floor(random() * rows.length)
      const former = rows[index]?.text ?? ''
      const text = `edited ${next()}`
      replace(former, text)
      edit({ rows: rows.map((one, place) => (place === index ? { ...one, text } : one)) })
      return `${former} > ${text}`
    },
    removeRow() {
      const one = pick(draft.typed.rows)
      if (!one) return
      kept.delete(one.text)
      gone.add(one.text)
      edit({ rows: draft.typed.rows.filter((other) => other !== one) })
      return one.text
    },
    colleague() {
      typed.theirs = pick([0, 1, 2])
      const text = `theirs ${next()}`
      kept.add(text)
      stored = {
        ...stored,
        theirs: typed.theirs,
        ours: pick([stored.ours, 0, 1, 2]),
        ...pick([{}, { count: 30, unit: 'minutes' }]),
        rows: [...stored.rows, row(text)],
      }
      return text
    },
    look() {
      if (!sent) draft = read(draft, reading(), TOGETHER)
    },
    save() {
      sent ??= draft
    },
    answer: () => settle(pick(['done', 'refused', 'lost', 'missed'])),
  }

  function settle(how: 'done' | 'refused' | 'lost' | 'missed') {
    if (!sent) return
    // A save reads the record and writes it in one go: what comes in between is for its revision to tell.
    const saved = valuesOver(sent, reading(), TOGETHER)
    if (how === 'done' || how === 'lost') store(saved)
    if (how === 'done') draft = arrive(draft, sent, saved, TOGETHER)
    if (how === 'lost' || how === 'missed') draft = lose(draft, sent)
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
      steps.save()
      settle('done')
      steps.look()
    },
    get end() {
      const texts = stored.rows.map(({ text }) => text)
      return {
        story,
        isDirty: isDirty(draft),
        shown: draft.typed.rows.map(({ text }) => text),
        stored,
        texts,
        typed,
        doubled: texts.filter((text, place) => texts.indexOf(text) !== place),
        missing: [...kept].filter((text) => !texts.includes(text)),
        back: texts.filter((text) => gone.has(text)),
      }
    },
  }
}

/** The same numbers for the same seed. */
function randomFrom(seed: number) {
  let state = seed
  return () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4_294_967_296
  }
}

test('whatever happens, the end is stored as shown, nothing typed is lost, undone or doubled', () => {
  const first = Number(process.env.SEED ?? Date.now() % 1_000_000)
  for (let seed = first; seed < first + 3_000; seed += 1) {
    const session = startSession(seed)
    session.play(14)
    const { story, stored, typed, texts, ...end } = session.end
    const told = `SEED=${seed}: ${story.join(', ')}`
    expect(end, told).toEqual({ isDirty: false, shown: texts, doubled: [], missing: [], back: [] })
    expect({ mine: stored.mine, theirs: stored.theirs }, told).toEqual(typed)
    expect([`${stored.count} ${stored.unit}`], told).toEqual([
      expect.stringMatching(/^(1 hours|3 hours|30 minutes|[13] minutes)$/),
    ])
  }
})
