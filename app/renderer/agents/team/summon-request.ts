/** How the new agents write. `key` names the texts. */
export const SUMMON_TONES = [
  { value: 'professional', key: 'professional' },
  { value: 'formal', key: 'formal' },
  { value: 'warm_professional', key: 'warmProfessional' },
  { value: 'direct', key: 'direct' },
] as const

/** What the whole team is made from. */
interface SummonBrief {
  business_name: string
  project_name: string
  industry: string
  /** In which the agents answer by themselves. */
  language: 'vi' | 'en'
  tone: (typeof SUMMON_TONES)[number]['value']
  goal: string
  free_text_brief: string
  /** A provider's name, and one of its models or nothing. They do the work and become the agents' own. */
  default_provider: string
  default_model: string
}

export interface SummonRoleInput {
  role_key: string
  display_name: string
  notes: string
  provider_override: string
  model_override: string
}

export interface SummonBatchRequest extends SummonBrief {
  roles: SummonRoleInput[]
  mode: 'preview' | 'execute'
}

export type RoleEdit = Pick<SummonRoleInput, 'display_name' | 'notes'>

export interface SummonForm extends SummonBrief {
  /** In the order in which they were switched on. */
  selectedRoles: string[]
  /** Those whose editor is open. */
  expandedRoles: string[]
  /** Kept while a role is off. */
  roleEdits: Record<string, RoleEdit>
}

export const NEW_SUMMON_FORM: SummonForm = {
  business_name: '',
  project_name: '',
  industry: '',
  language: 'vi',
  tone: 'professional',
  goal: '',
  free_text_brief: '',
  default_provider: '',
  default_model: '',
  selectedRoles: ['ceo'],
  expandedRoles: [],
  roleEdits: {},
}

export const NO_ROLE_EDIT: RoleEdit = { display_name: '', notes: '' }

export function buildSummonRequest(form: SummonForm, mode: SummonBatchRequest['mode']): SummonBatchRequest {
  const { selectedRoles, expandedRoles, roleEdits, ...brief } = form
  const roles = selectedRoles.map((role_key) => ({
    role_key,
    ...(roleEdits[role_key] ?? NO_ROLE_EDIT),
    provider_override: '',
    model_override: '',
  }))
  return { ...brief, roles, mode }
}

/** The list with the entry at its end, or without it where it was in. */
export function toggled(list: string[], entry: string): string[] {
  return list.includes(entry) ? without(list, entry) : [...list, entry]
}

export function without(list: string[], entry: string): string[] {
  return list.filter((one) => one !== entry)
}
