const SKILL_SLUG_PATTERN = /^[a-z0-9][a-z0-9-]*[a-z0-9]$/

export interface SkillManifestCheck {
  valid: boolean
  /** The top-level folder of the skill. Empty if the whole archive is the skill. */
  dir: string
  name?: string
  slug?: string
  error?: ManifestError
}

type ManifestError = 'emptySkillMd' | 'noFrontmatter' | 'nameRequired' | 'invalidSlug'

/** Checks whether the server will accept a `SKILL.md`. */
export function validateSkillManifest(text: string, dir = ''): SkillManifestCheck {
  const invalid = (error: ManifestError, name?: string) => ({ valid: false, dir, name, error })
  if (!text.trim()) return invalid('emptySkillMd')
  const fields = readFields(text)
  if (!fields) return invalid('noFrontmatter')
  const name = fields.get('name')
  if (!name) return invalid('nameRequired')
  const slug = fields.get('slug') ?? slugOf(name)
  return SKILL_SLUG_PATTERN.test(slug) ? { valid: true, dir, name, slug } : invalid('invalidSlug', name)
}

/**
 * The fields between the first line and the next one that begins with "---". Like on the server, this isn't a YAML
 * parser: each line is read separately, so an indented key counts like any other.
 */
export function readFields(text: string): Map<string, string> | undefined {
  const lines = text.split(/\r?\n/)
  const end = lines.findIndex((line, index) => index > 0 && line.startsWith('---'))
  const block = lines.slice(1, end)
  if (lines[0] !== '---' || end < 0 || block.every((line) => !line.trim())) return
  const fields = new Map<string, string>()
  for (const line of block) {
    const colon = line.indexOf(':')
    const key = line.slice(0, Math.max(0, colon)).trim()
    const value = line
      .slice(colon + 1)
      .trim()
      .replace(/^["']/, '')
      .replace(/["']$/, '')
    if (key && value) fields.set(key, value)
  }
  return fields
}

/** Follows the server's rule, which doesn't convert accented letters to plain ones. */
function slugOf(name: string): string {
  return name
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '')
}
