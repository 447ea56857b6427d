import { randomUuid } from '@/foundation/format/random-uuid'

/** A variable as it is being written. */
export interface EnvRow {
  id: string
  name: string
  value: string
  /** Came from the server: its value stays hidden whatever its name. */
  isStored?: boolean
}

export type Env = Record<string, string>

export const newRow = (): EnvRow => ({ id: randomUuid(), name: '', value: '' })

const storedId = (name: string) => `stored ${name}`

export function storedRows(env: Env): EnvRow[] {
  return Object.entries(env).map(([name, value]) => ({ id: storedId(name), name, value, isStored: true }))
}

/** An empty value keeps what is stored under its name, so under a new name it would leave nothing of the secret. */
export function lacksValue({ id, name, value }: EnvRow): boolean {
  return name.trim() !== '' && value === '' && id !== storedId(name.trim())
}

/** What is known of stored variables: their names. An empty value keeps the stored one. */
export function hiddenEnv(names: string[] | null | undefined): Env {
  return Object.fromEntries((names ?? []).map((name) => [name, '']))
}

/**
 * The rows for somebody whose variables are `stored`, after rows of somebody else were written. What was typed goes
 * along; what was only shown belongs to the other person.
 */
export function rowsFor(stored: Env, written: EnvRow[]): EnvRow[] {
  const typed = written
    .filter(({ name, value, isStored }) => value || (name && !isStored))
    .map(({ isStored, ...row }) => row)
  const names = Object.keys(envOf(typed))
  return [...storedRows(stored).filter(({ name }) => !names.includes(name)), ...typed]
}

/** What the rows say so far: nameless ones say nothing, and the last of several with one name counts. */
export function envOf(rows: EnvRow[]): Env {
  return Object.fromEntries(rows.flatMap(({ name, value }) => (name.trim() ? [[name.trim(), value]] : [])))
}

const ENV_KEY_PATTERN = /^[A-Za-z_][A-Za-z0-9_]*$/

export function isEnvName(name: string): boolean {
  return ENV_KEY_PATTERN.test(name)
}

/**
 * What a credential is sent of its variables. Nothing leaves the stored ones alone, so an empty set is sent only when
 * somebody took the last stored one away.
 */
export function envToSend(env: Env, storedNames?: string[] | null): Env | undefined {
  return Object.keys(env).length > 0 || storedNames?.length ? env : undefined
}

/** Whether the name of a variable tells that its value is nobody's business. */
export function looksLikeSecretKey(name: string): boolean {
  return /key|secret|token|password|credential/i.test(name)
}
