/** The tones in which the new agents write. `key` is a part of the text keys. */
export const SUMMON_TONES = [
  { value: 'professional', key: 'professional' },
  { value: 'formal', key: 'formal' },
  { value: 'warm_professional', key: 'warmProfessional' },
  { value: 'direct', key: 'direct' },
] as const

/** The description of the business and the settings of all new agents. */
interface SummonBrief {
  business_name: string
  project_name: string
  industry: string
  /** The language in which the agents answer by default. */
  language: 'vi' | 'en'
  tone: (typeof SUMMON_TONES)[number]['value']
  goal: string
  free_text_brief: string
  /** The name of a provider, and optionally one of its models. They create the agents, which use them from then on. */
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
  /** In the order in which the user selected them. */
  selectedRoles: string[]
  /** The roles whose editor is open. */
  expandedRoles: string[]
  /** Kept while a role isn't selected. */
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

/** Adds the entry at the end of the list, or removes it if the list contains it. */
export function toggled(list: string[], entry: string): string[] {
  return list.includes(entry) ? without(list, entry) : [...list, entry]
}

export function without(list: string[], entry: string): string[] {
  return list.filter((one) => one !== entry)
}
