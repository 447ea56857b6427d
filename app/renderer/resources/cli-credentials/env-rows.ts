import { z } from 'zod'
import { randomUuid } from '@/foundation/format/random-uuid'
import { translator } from '@/foundation/texts/translator'

/**
 * Variables by name: what was typed, or `true` for a value that is stored and never shown. What is written in a row
 * without a name stands under a blank and the row's id.
 */
export type Env = Record<string, string | true>

/** A variable on screen. */
export interface EnvRow {
  id: string
  name: string
  value: string | true
  /** It was stored under some name: its value stays hidden whatever the name is. */
  isStored?: boolean
}

export const newRow = (): EnvRow => ({ id: randomUuid(), name: '', value: '' })

/** Where the variable of a row stands. */
export const keyOf = ({ id, name }: EnvRow) => name.trim() || ` ${id}`

const isName = (key: string) => !key.startsWith(' ')

export function storedEnv(names: string[] | null | undefined): Env {
  return Object.fromEntries((names ?? []).map((name) => [name, true as const]))
}

/** The rows of an `env`: as they were `written` here, without what is gone by now, and with what others have added. */
export function rowsOf(env: Env, written: EnvRow[], stored: Env): EnvRow[] {
  const keys = written.map(keyOf)
  const added = Object.keys(env)
    .filter((key) => !keys.includes(key))
    .map((key): EnvRow => ({ id: key.trim(), name: isName(key) ? key : '', value: '' }))
    .map((row) => (written.some(({ id }) => id === row.id) ? { ...row, id: `${row.id} again` } : row))
  return [...written, ...added].flatMap((row, index) => {
    const key = keyOf(row)
    const value = env[key]
    if (value === undefined) return []
    // Of several with one name, as while a longer one is typed, the last counts.
    const isLast = keys.lastIndexOf(key) <= index
    return [{ ...row, value: isLast ? value : row.value, isStored: row.isStored || Object.hasOwn(stored, key) }]
  })
}

/** What the rows say. An emptied value leaves what is stored under that name. */
export function envOf(rows: EnvRow[], stored: Env): Env {
  return Object.fromEntries(
    rows.map((row) => {
      const key = keyOf(row)
      const isTyped = row.value !== true && row.value !== ''
      return [key, isTyped ? row.value : Object.hasOwn(stored, key) ? true : '']
    }),
  )
}

/** All variables from now on, as the server takes them: an empty value keeps the stored one. */
export function envToSend(env: Env): Record<string, string> {
  return Object.fromEntries(
    Object.entries(env).flatMap(([key, value]) => (isName(key) ? [[key, value === true ? '' : value]] : [])),
  )
}

const ENV_KEY_PATTERN = /^[A-Za-z_][A-Za-z0-9_]*$/

export function isEnvName(name: string): boolean {
  return ENV_KEY_PATTERN.test(name)
}

/** No secret can follow its variable to a new name, so that needs a value: else the rename would delete it unseen. */
const envSchemaWith = (isRight: (name: string) => boolean) =>
  z.record(z.string(), z.union([z.string(), z.literal(true)])).superRefine((env, issues) => {
    for (const [key, value] of Object.entries(env)) {
      if (!isName(key) || value === true) continue
      const message = !isRight(key)
        ? translator.t('cli-credentials:form.invalidEnvKey', { key })
        : value === '' && translator.t('cli-credentials:form.missingEnvValue')
      if (message) issues.addIssue({ code: 'custom', path: [key], message })
    }
  })

export const envSchema = envSchemaWith(isEnvName)

/** Those of a person may have any name: one that is stored would else block each save. */
export const userEnvSchema = envSchemaWith(() => true)

/** Whether the name of a variable tells that its value is nobody's business. */
export function looksLikeSecretKey(name: string): boolean {
  return /key|secret|token|password|credential/i.test(name)
}
