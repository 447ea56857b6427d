import { z } from 'zod'
import { randomUuid } from '@/foundation/format/random-uuid'
import { translator } from '@/foundation/texts/translator'

/**
 * Variables by name: the typed value, or `true` for a stored one, which is never shown. A row without a name has a
 * blank and its id as its key.
 */
export type Env = Record<string, string | true>

/** A row in the list of variables. */
export interface EnvRow {
  id: string
  name: string
  value: string | true
  /** Whether the variable was stored under some name. Its value stays hidden even if it is renamed. */
  isStored?: boolean
}

export const newRow = (): EnvRow => ({ id: randomUuid(), name: '', value: '' })

/** The key of a row's variable in `Env`. */
export const keyOf = ({ id, name }: EnvRow) => name.trim() || ` ${id}`

const isName = (key: string) => !key.startsWith(' ')

export function storedEnv(names: string[] | null | undefined): Env {
  return Object.fromEntries((names ?? []).map((name) => [name, true as const]))
}

/** The rows for an `env`: those of `editedRows` that it still contains, then those that other users have added. */
export function rowsOf(env: Env, editedRows: EnvRow[], stored: Env): EnvRow[] {
  const keys = editedRows.map(keyOf)
  const added = Object.keys(env)
    .filter((key) => !keys.includes(key))
    .map((key): EnvRow => ({ id: key.trim(), name: isName(key) ? key : '', value: '' }))
    .map((row) => (editedRows.some(({ id }) => id === row.id) ? { ...row, id: `${row.id} again` } : row))
  return [...editedRows, ...added].flatMap((row, index) => {
    const key = keyOf(row)
    const value = env[key]
    if (value === undefined) return []
    // If several rows have the same name, for example while a longer one is typed, the last one counts.
    const isLast = keys.lastIndexOf(key) <= index
    return [{ ...row, value: isLast ? value : row.value, isStored: row.isStored || Object.hasOwn(stored, key) }]
  })
}

/** The variables in the rows. An empty value keeps what is stored under that name. */
export function envOf(rows: EnvRow[], stored: Env): Env {
  return Object.fromEntries(
    rows.map((row) => {
      const key = keyOf(row)
      const isTyped = row.value !== true && row.value !== ''
      return [key, isTyped ? row.value : Object.hasOwn(stored, key) ? true : '']
    }),
  )
}

/** The complete set of variables for a request. An empty value keeps the stored one. */
export function envToSend(env: Env): Record<string, string> {
  return Object.fromEntries(
    Object.entries(env).flatMap(([key, value]) => (isName(key) ? [[key, value === true ? '' : value]] : [])),
  )
}

const ENV_KEY_PATTERN = /^[A-Za-z_][A-Za-z0-9_]*$/

export function isEnvName(name: string): boolean {
  return ENV_KEY_PATTERN.test(name)
}

/**
 * A renamed variable needs a new value: the server can't move a secret to another name, so renaming would delete it
 * unnoticed.
 */
const envSchemaWith = (isNameAllowed: (name: string) => boolean) =>
  z.record(z.string(), z.union([z.string(), z.literal(true)])).superRefine((env, issues) => {
    for (const [key, value] of Object.entries(env)) {
      if (!isName(key) || value === true) continue
      const message = !isNameAllowed(key)
        ? translator.t('cli-credentials:form.invalidEnvKey', { key })
        : value === '' && translator.t('cli-credentials:form.missingEnvValue')
      if (message) issues.addIssue({ code: 'custom', path: [key], message })
    }
  })

export const envSchema = envSchemaWith(isEnvName)

/** A user's variables may have any name. Otherwise a stored variable with an unusual name would block every save. */
export const userEnvSchema = envSchemaWith(() => true)

/** Whether the name of a variable suggests that its value is secret. */
export function looksLikeSecretKey(name: string): boolean {
  return /key|secret|token|password|credential/i.test(name)
}
