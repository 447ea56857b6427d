import { useTexts } from '@/foundation/texts/use-texts'

export interface RolePreset {
  id: string
  emoji: string
  label: string
  displayName: string
  summary: string
  /** Becomes the new agent's custom instructions. */
  prompt: string
}

interface RolePresetGroup {
  id: string
  label: string
  roles: RolePreset[]
}

/** Predefined roles that fill in the form of a new agent, in the user's language. */
export function useRolePresetGroups(): RolePresetGroup[] {
  const { t } = useTexts('agents')
  return ROLE_GROUPS.map((group) => ({
    id: group.id,
    label: t(`create.roleGroups.${group.id}`),
    roles: group.roles.map(({ id, emoji }) => ({
      id,
      emoji,
      label: t(`create.rolePresets.${id}.label`),
      displayName: t(`create.rolePresets.${id}.displayName`),
      summary: t(`create.rolePresets.${id}.summary`),
      prompt: t(`create.rolePresets.${id}.prompt`),
    })),
  }))
}

const ROLE_GROUPS = [
  {
    id: 'growth',
    roles: [
      { id: 'sales', emoji: '💬' },
      { id: 'consultant', emoji: '🛍️' },
      { id: 'marketing', emoji: '📣' },
      { id: 'content', emoji: '✍️' },
      { id: 'ads', emoji: '🎯' },
    ],
  },
  {
    id: 'support',
    roles: [
      { id: 'cskh', emoji: '🎧' },
      { id: 'assistant', emoji: '🧭' },
      { id: 'accountant', emoji: '🧾' },
    ],
  },
  {
    id: 'leadership',
    roles: [
      { id: 'ceo', emoji: '👔' },
      { id: 'pm', emoji: '🗂️' },
      { id: 'coo', emoji: '⚙️' },
      { id: 'cto', emoji: '🧠' },
    ],
  },
  {
    id: 'platform',
    roles: [
      { id: 'rnd', emoji: '🧪' },
      { id: 'data', emoji: '📊' },
      { id: 'qa', emoji: '🔍' },
      { id: 'legal', emoji: '⚖️' },
      { id: 'hr', emoji: '🧑‍💼' },
    ],
  },
] as const
