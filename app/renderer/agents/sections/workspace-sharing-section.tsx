import { Plus, TriangleAlert, X } from 'lucide-react'
import { useState } from 'react'
import { formatUserLabel } from '@/foundation/people/format-user-label'
import { useContactResolver } from '@/foundation/people/use-contact-resolver'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { IconButton } from '@/foundation/ui/icon-button'
import { UserPickerCombobox } from '@/foundation/ui/user-picker-combobox'
import type { WorkspaceSharingConfig } from '../agent'
import { fieldsOf, LabelledField, SwitchField } from './config-fields'
import { ConfigSection } from './config-section'

interface WorkspaceSharingSectionProps {
  value: WorkspaceSharingConfig
  onChange: (value: WorkspaceSharingConfig) => void
}

/** What the agent's users share: its memory, its conversations, its files. */
export function WorkspaceSharingSection({ value, onChange }: WorkspaceSharingSectionProps) {
  const { t } = useTexts('agents')
  const field = fieldsOf(value, onChange)
  const sharesFiles = value.shared_dm || value.shared_group || !!value.shared_users?.length
  return (
    <div className="flex flex-col gap-6">
      <ConfigSection
        title={t('configSections.sharing.stateTitle')}
        description={t('configSections.sharing.stateDescription')}
        unframed
      >
        <SwitchField
          {...field('share_memory')}
          label={t('configSections.sharing.shareMemory')}
          tip={t('configSections.sharing.shareMemoryTip')}
          warning={t('configSections.sharing.shareMemoryWarning')}
          framed
        />
        <SwitchField
          {...field('share_sessions')}
          label={t('configSections.sharing.shareSessions')}
          tip={t('configSections.sharing.shareSessionsTip')}
          warning={t('configSections.sharing.shareSessionsWarning')}
          framed
        />
      </ConfigSection>
      <ConfigSection
        title={t('configSections.sharing.controlsTitle')}
        description={t('configSections.sharing.controlsDescription')}
        caution={sharesFiles}
      >
        <Alert tone="warning" role="note" icon={<TriangleAlert />}>
          <AlertDescription>{t('configSections.sharing.filesWarning')}</AlertDescription>
        </Alert>
        <div>
          <h5 className="mb-1 font-medium text-muted-foreground text-xs">{t('configSections.sharing.fileSharing')}</h5>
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
        </div>
        <SharedUsersField {...field('shared_users')} />
      </ConfigSection>
    </div>
  )
}

const MAX_SHARED_USERS = 100

interface SharedUsersFieldProps {
  value?: string[]
  onChange: (users: string[] | undefined) => void
}

function SharedUsersField({ value: users = [], onChange }: SharedUsersFieldProps) {
  const { t } = useTexts('agents')
  const { resolve } = useContactResolver(users)
  const [text, setText] = useState('')

  function add() {
    const user = text.trim()
    if (!user || users.includes(user) || users.length >= MAX_SHARED_USERS) return
    onChange([...users, user])
    setText('')
  }

  function remove(place: number) {
    const left = users.toSpliced(place, 1)
    onChange(left.length > 0 ? left : undefined)
  }

  return (
    <LabelledField label={t('configSections.sharing.sharedUsers')} tip={t('configSections.sharing.sharedUsersTip')}>
      {(id) => (
        <>
          {users.length > 0 && (
            <ul className="mb-1 flex flex-wrap gap-1.5">
              {users.map((user, place) => {
                const name = formatUserLabel(user, resolve)
                return (
                  <li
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
                      onClick={() => remove(place)}
                    >
                      <X />
                    </IconButton>
                  </li>
                )
              })}
            </ul>
          )}
          <div className="flex gap-2">
            <UserPickerCombobox
              id={id}
              value={text}
              onChange={setText}
              placeholder={t('configSections.sharing.sharedUsersPlaceholder')}
            />
            <IconButton
              label={t('configSections.sharing.addUser')}
              variant="outline"
              disabled={!text.trim()}
              onClick={add}
            >
              <Plus />
            </IconButton>
          </div>
        </>
      )}
    </LabelledField>
  )
}
