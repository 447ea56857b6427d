import { Plus, TriangleAlert, X } from 'lucide-react'
import type { WorkspaceSharingConfig } from '@/agents/agent'
import { bindFields } from '@/foundation/form/bind-fields'
import { Field, SwitchField } from '@/foundation/form/fields'
import { useUnfinishedText } from '@/foundation/form/unfinished-text'
import type { FieldBinding } from '@/foundation/form/use-form'
import { formatUserLabel } from '@/foundation/people/format-user-label'
import { useContactResolver } from '@/foundation/people/use-contact-resolver'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from '@/foundation/ui/icon-button'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { UserPickerCombobox } from '@/foundation/ui/user-picker-combobox'
import { SettingsGroup } from './settings-group'

interface WorkspaceSharingSectionProps {
  value: WorkspaceSharingConfig
  onChange: (value: WorkspaceSharingConfig) => void
}

/** Whether the agent's users share its memory, its conversations and its files. */
export function WorkspaceSharingSection({ value, onChange }: WorkspaceSharingSectionProps) {
  const { t } = useTexts('agents')
  const field = bindFields(value, onChange)
  return (
    <>
      <SettingsSection
        title={t('configSections.sharing.stateTitle')}
        description={t('configSections.sharing.stateDescription')}
      >
        <SwitchField
          {...field('share_memory')}
          label={t('configSections.sharing.shareMemory')}
          tip={t('configSections.sharing.shareMemoryTip')}
          hint={value.share_memory && <Caution>{t('configSections.sharing.shareMemoryWarning')}</Caution>}
        />
        <SwitchField
          {...field('share_sessions')}
          label={t('configSections.sharing.shareSessions')}
          tip={t('configSections.sharing.shareSessionsTip')}
          hint={value.share_sessions && <Caution>{t('configSections.sharing.shareSessionsWarning')}</Caution>}
        />
      </SettingsSection>
      <SettingsSection
        title={t('configSections.sharing.controlsTitle')}
        description={t('configSections.sharing.controlsDescription')}
      >
        <p className="py-2.5 text-sm">
          <Caution>{t('configSections.sharing.filesWarning')}</Caution>
        </p>
        <SettingsGroup title={t('configSections.sharing.fileSharing')}>
          <SwitchField
            {...field('shared_dm')}
            label={t('configSections.sharing.sharedDm')}
            tip={t('configSections.sharing.sharedDmTip')}
          />
          <SwitchField
            {...field('shared_group')}
            label={t('configSections.sharing.sharedGroup')}
            tip={t('configSections.sharing.sharedGroupTip')}
          />
        </SettingsGroup>
        <SharedUsersField
          value={value.shared_users}
          onChange={(users) => onChange({ ...value, shared_users: users })}
        />
      </SettingsSection>
    </>
  )
}

function Caution({ children }: { children: string }) {
  return (
    <span className="flex gap-1.5 text-warning">
      <TriangleAlert aria-hidden className="mt-0.5 size-3.5 shrink-0" />
      {children}
    </span>
  )
}

const MAX_SHARED_USERS = 100

function SharedUsersField({ value: users = [], onChange }: FieldBinding<string[] | undefined>) {
  const { t } = useTexts('agents')
  const { resolve } = useContactResolver(users)
  const { text, onType, error } = useUnfinishedText()

  function add(given = text) {
    const user = given.trim()
    if (!user || users.includes(user) || users.length >= MAX_SHARED_USERS) return
    onChange([...users, user])
    onType('')
  }

  function remove(index: number) {
    onChange(users.toSpliced(index, 1))
  }

  return (
    <Field
      label={t('configSections.sharing.sharedUsers')}
      tip={t('configSections.sharing.sharedUsersTip')}
      className="py-3"
      error={error}
    >
      {(control) => (
        <>
          {users.length > 0 && (
            <ul className="mb-1 flex flex-wrap gap-1.5">
              {users.map((user, index) => {
                const name = formatUserLabel(user, resolve)
                return (
                  <li
                    ref={passFocusToNextRow}
                    key={user}
                    className="flex h-6 max-w-56 items-center gap-0.5 rounded-sm bg-muted pr-0.5 pl-2 text-xs pointer-coarse:h-8"
                  >
                    <span title={user} className="truncate">
                      {name}
                    </span>
                    <IconButton
                      label={t('configSections.sharing.removeUser', { name })}
                      size="icon-xs"
                      className="size-5 pointer-coarse:size-8"
                      onClick={() => remove(index)}
                    >
                      <X />
                    </IconButton>
                  </li>
                )
              })}
            </ul>
          )}
          {/* biome-ignore lint/a11y/noStaticElementInteractions: Enter does the same as the button */}
          <div
            className="flex gap-2"
            onKeyDown={(event) => {
              if (event.key !== 'Enter' || event.defaultPrevented) return
              event.preventDefault()
              add()
            }}
            onBlur={({ currentTarget, relatedTarget }) => {
              // This user is on the list already, so there is nothing left to add.
              if (!currentTarget.contains(relatedTarget) && users.includes(text.trim())) onType('')
            }}
          >
            <UserPickerCombobox
              {...control}
              value={text}
              onChange={onType}
              onSelect={add}
              placeholder={t('configSections.sharing.sharedUsersPlaceholder')}
            />
            <IconButton
              label={t('configSections.sharing.addUser')}
              variant="outline"
              disabled={!text.trim()}
              onClick={() => add()}
            >
              <Plus />
            </IconButton>
          </div>
        </>
      )}
    </Field>
  )
}
