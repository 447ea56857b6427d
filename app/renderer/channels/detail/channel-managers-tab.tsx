import { ChevronRight, Plus, Trash2, Users } from 'lucide-react'
import { Activity, useState } from 'react'
import { getMutationErrorMessage } from '@/foundation/errors/get-error-message'
import { Field, TextField } from '@/foundation/form/fields'
import { Form } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { IconButton } from '@/foundation/ui/icon-button'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { Table, TableActions, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { UserPickerCombobox } from '@/foundation/ui/user-picker-combobox'
import type { ChannelManagerGroup } from '../channel-instance'
import { groupChatIdFromKey } from '../groups/group-chat-id'
import { useManagerChanges, useManagerGroups, useManagers } from './use-channel-detail'

/** The managers of each group, who may instruct the agent. */
export function ChannelManagersTab({ instanceId }: { instanceId: string }) {
  const { t } = useTexts('channel-detail')
  const query = useManagerGroups(instanceId)
  const [opened, setOpened] = useState<string[]>([])
  const toggle = (id: string) => setOpened(opened.includes(id) ? opened.filter((one) => one !== id) : [...opened, id])

  return (
    <div className="flex flex-col gap-4">
      <p className="text-muted-foreground text-sm">{t('managers.description')}</p>
      <div className="flex items-center gap-2">
        <h2 className="font-semibold text-base">
          {t('managers.groups')}
          {!!query.data?.length && ` (${query.data.length})`}
        </h2>
        <RefreshButton refreshing={query.isFetching} onClick={() => query.refetch()} variant="ghost" />
      </div>
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={3} />}
        isEmpty={(groups) => groups.length === 0}
        empty={
          <EmptyState
            icon={Users}
            title={t('managers.noManagerGroups')}
            description={t('managers.noManagerGroupsHint')}
          />
        }
      >
        {(groups) => (
          <ul className="flex flex-col divide-y divide-border rounded-lg border border-border bg-surface">
            {groups.map((group) => (
              <ManagerGroup
                key={group.group_id}
                instanceId={instanceId}
                group={group}
                isOpen={opened.includes(group.group_id)}
                onToggle={() => toggle(group.group_id)}
              />
            ))}
          </ul>
        )}
      </DataState>
      <section className="flex flex-col gap-3 rounded-lg border border-border bg-surface p-4">
        <div>
          <h3 className="font-semibold text-base">{t('managers.addTitle')}</h3>
          <p className="text-muted-foreground text-sm">{t('managers.addHint')}</p>
        </div>
        <AddManagerForm
          instanceId={instanceId}
          onAdded={(groupId) => opened.includes(groupId) || setOpened([...opened, groupId])}
        />
      </section>
    </div>
  )
}

interface ManagerGroupProps {
  instanceId: string
  group: ChannelManagerGroup
  isOpen: boolean
  onToggle: () => void
}

function ManagerGroup({ instanceId, group, isOpen, onToggle }: ManagerGroupProps) {
  const { t } = useTexts('channel-detail')
  const chatId = groupChatIdFromKey(group.group_id)
  const [wasOpen, setWasOpen] = useState(false)
  if (isOpen && !wasOpen) setWasOpen(true)
  return (
    <li>
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={onToggle}
        className="flex min-h-11 w-full flex-wrap items-center gap-x-2 px-3 py-2 text-left hover:bg-muted"
      >
        <ChevronRight
          aria-hidden
          className={`size-4 shrink-0 text-muted-foreground transition-transform ${isOpen ? 'rotate-90' : ''}`}
        />
        <code className="wrap-anywhere min-w-0 text-sm max-sm:flex-1">{chatId}</code>
        {chatId !== group.group_id && (
          <span className="wrap-anywhere min-w-0 text-muted-foreground text-xs max-sm:order-last max-sm:basis-full max-sm:pl-6">
            {group.group_id}
          </span>
        )}
        <Badge variant="secondary" className="ml-auto">
          {t('managers.managersCount', { count: group.writer_count ?? 0 })}
        </Badge>
      </button>
      {/* A collapsed group keeps its input. */}
      {wasOpen && (
        <Activity mode={isOpen ? 'visible' : 'hidden'}>
          <div className="flex flex-col gap-3 border-border border-t p-3">
            <Managers instanceId={instanceId} groupId={group.group_id} />
            <AddManagerForm instanceId={instanceId} groupId={group.group_id} />
          </div>
        </Activity>
      )}
    </li>
  )
}

function Managers({ instanceId, groupId }: { instanceId: string; groupId: string }) {
  const { t } = useTexts('channel-detail')
  const { remove } = useManagerChanges(instanceId)
  return (
    <DataState
      query={useManagers(instanceId, groupId)}
      skeleton={<TableSkeleton rows={2} />}
      isEmpty={(managers) => managers.length === 0}
      empty={<p className="text-muted-foreground text-sm">{t('managers.noManagers')}</p>}
    >
      {(managers) => (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('managers.userId')}</TableHead>
              <TableHead>{t('managers.name')}</TableHead>
              <TableHead>{t('managers.username')}</TableHead>
              <TableHead actions />
            </TableRow>
          </TableHeader>
          <TableBody>
            {managers.map(({ user_id, display_name, username }) => (
              <TableRow key={user_id}>
                <TableCell>
                  <code>{user_id}</code>
                </TableCell>
                <TableCell>{display_name || '—'}</TableCell>
                <TableCell>{username ? `@${username}` : '—'}</TableCell>
                <TableActions>
                  <IconButton
                    label={`${t('common:remove')}: ${display_name || user_id}`}
                    onClick={() => remove.mutate({ groupId, userId: user_id })}
                  >
                    <Trash2 />
                  </IconButton>
                </TableActions>
              </TableRow>
            ))}
          </TableBody>
        </Table>
      )}
    </DataState>
  )
}

const NOBODY = { groupId: '', userId: '' }

interface AddManagerFormProps {
  instanceId: string
  /** If undefined, the form asks for the group. */
  groupId?: string
  onAdded?: (groupId: string) => void
}

function AddManagerForm({ instanceId, groupId, onAdded }: AddManagerFormProps) {
  const { t } = useTexts('channel-detail')
  const { add } = useManagerChanges(instanceId)
  const form = useForm(undefined, NOBODY)
  const [error, setError] = useState('')
  const user = form.field('userId')
  const manager = { groupId: groupId ?? form.values.groupId.trim(), userId: user.value.trim() }

  async function send() {
    setError('')
    await add.mutateAsync(manager).catch((failure: unknown) => {
      setError(getMutationErrorMessage(failure))
      throw failure
    })
    return manager.groupId
  }

  function startNext(sentTo: string) {
    // A user that was typed while the previous one was being saved is the next to add.
    form.startNextEntry(NOBODY)
    onAdded?.(sentTo)
  }

  return (
    <Form
      form={form}
      whileSaving="next-entry"
      onSubmit={send}
      onSaved={startNext}
      className="flex flex-wrap items-end gap-3"
    >
      {groupId === undefined && (
        <TextField
          {...form.field('groupId')}
          code
          required
          label={t('managers.groupId')}
          placeholder={t('managers.groupIdPlaceholder')}
          className="w-72 max-sm:w-full"
        />
      )}
      <Field required label={t('managers.userId')} className="w-72 max-sm:w-full">
        {({ id, 'aria-required': isRequired }) => (
          <UserPickerCombobox
            id={id}
            aria-required={isRequired}
            value={user.value}
            onChange={user.onChange}
            placeholder={t('managers.userIdPlaceholder')}
          />
        )}
      </Field>
      <Button
        type="submit"
        variant={groupId === undefined ? 'default' : 'outline'}
        disabled={!manager.groupId || !manager.userId}
        loading={form.isSaving}
      >
        <Plus />
        {t(groupId === undefined ? 'managers.addManager' : 'managers.add')}
      </Button>
      {error && (
        <p role="alert" className="basis-full text-danger text-sm">
          {error}
        </p>
      )}
    </Form>
  )
}
