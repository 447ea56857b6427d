import { Pencil, Trash2 } from 'lucide-react'
import { useId } from 'react'
import { EditDialog } from '@/foundation/form/edit-dialog'
import { TextAreaField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { DescribedBy } from '@/foundation/ui/described-by'
import { FactsCard } from '@/foundation/ui/facts'
import { LocalTime } from '@/foundation/ui/local-time'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import { RowActions } from '@/foundation/ui/row-actions'
import { Textarea } from '@/foundation/ui/textarea'
import { useDialog } from '@/foundation/ui/use-dialog'
import { useCustomerNoteChanges } from '@/inbox/customers/use-customer-changes'
import { type Customer, type CustomerNote, useCustomer } from '@/inbox/customers/use-customers'

interface NotesCardProps {
  customer: Customer
  /** The text of a new note that hasn't been added yet. */
  draft: string
  onDraft: (draft: string) => void
}

/** The staff's notes about the customer. */
export function NotesCard({ customer, draft, onDraft }: NotesCardProps) {
  const { t } = useTexts('customers')
  const { add, update, remove } = useCustomerNoteChanges(customer.id)
  const { canWrite } = useRights()
  const editing = useDialog<CustomerNote>()
  const deletion = useDialog<CustomerNote>()
  const notes = customer.notes ?? []

  async function send() {
    await add.mutateAsync(draft.trim()).then(
      () => onDraft(''),
      // A toast shows the error; the text stays.
      () => {},
    )
  }

  return (
    <FactsCard title={`${t('sections.notes')} (${notes.length})`}>
      <div className="flex flex-col items-end gap-2">
        <Textarea
          aria-label={t('fields.notePlaceholder')}
          placeholder={t('fields.notePlaceholder')}
          rows={2}
          readOnly={add.isPending}
          value={draft}
          onChange={({ target }) => onDraft(target.value)}
        />
        <Button type="button" size="sm" disabled={!draft.trim()} loading={add.isPending} onClick={send}>
          {t('actions.addNote')}
        </Button>
      </div>
      {notes.length === 0 ? (
        <p className="text-muted-foreground text-sm">{t('empty.notes')}</p>
      ) : (
        <ul className="flex flex-col divide-y divide-border">
          {notes.map((note) => (
            <Note
              key={note.id}
              note={note}
              onEdit={canWrite ? () => editing.open(note) : undefined}
              onDelete={canWrite ? () => deletion.open(note) : undefined}
            />
          ))}
        </ul>
      )}
      {editing.subject && (
        <EditNoteDialog
          key={editing.opening}
          {...editing.dialog}
          customerId={customer.id}
          note={editing.subject}
          onSave={(noteId, buildBody) => update.mutateAsync({ noteId, buildBody })}
        />
      )}
      {deletion.subject && (
        <ConfirmDialog
          {...deletion.dialog}
          title={t('noteDelete.title')}
          description={t('noteDelete.description', { excerpt: [...deletion.subject.body].slice(0, 80).join('') })}
          confirmLabel={t('actions.deleteNote')}
          variant="destructive"
          onConfirm={() => deletion.subject && remove.mutateAsync(deletion.subject.id)}
        />
      )}
    </FactsCard>
  )
}

interface NoteProps {
  note: CustomerNote
  onEdit?: () => void
  onDelete?: () => void
}

function Note({ note, onEdit, onDelete }: NoteProps) {
  const { t } = useTexts('customers')
  const id = useId()
  return (
    <li ref={passFocusToNextRow} className="quiet flex flex-col gap-0.5 py-2 first:pt-0 last:pb-0">
      <div className="flex min-h-control items-center gap-2 text-sm">
        <span className="truncate font-medium">{note.created_by_name || note.created_by || 'Nhân viên'}</span>
        <span className="shrink-0 text-muted-foreground text-xs">
          <LocalTime date={note.created_at} form="words" />
        </span>
        <span className="ml-auto flex shrink-0">
          <DescribedBy id={id}>
            <RowActions
              actions={[
                onEdit && { label: t('actions.editNote'), icon: Pencil, onSelect: onEdit },
                onDelete && { label: t('actions.deleteNote'), icon: Trash2, onSelect: onDelete, destructive: true },
              ]}
            />
          </DescribedBy>
        </span>
      </div>
      <p id={id} className="wrap-anywhere whitespace-pre-wrap text-sm">
        {note.body}
      </p>
    </li>
  )
}

interface EditNoteDialogProps extends Omit<NoteFormProps, 'onClose'> {
  customerId: string
  open: boolean
  onOpenChange: (open: boolean) => void
}

function EditNoteDialog({ customerId, note, onSave, open, onOpenChange }: EditNoteDialogProps) {
  const { t } = useTexts('customers')
  const query = useCustomer(customerId)
  return (
    <EditDialog open={open} onOpenChange={onOpenChange} size="md" title={t('form.editNoteTitle')} query={query}>
      {(customer) => (
        <NoteForm
          note={customer?.notes?.find(({ id }) => id === note.id) ?? note}
          onSave={onSave}
          onClose={() => onOpenChange(false)}
        />
      )}
    </EditDialog>
  )
}

interface NoteFormProps {
  note: CustomerNote
  onSave: (noteId: string, buildBody: (stored: string) => string) => Promise<unknown>
  onClose: () => void
}

function NoteForm({ note, onSave, onClose }: NoteFormProps) {
  const { t } = useTexts('customers')
  const form = useForm(undefined, { body: note.body })
  return (
    <Form
      form={form}
      whileSaving="editable"
      onSubmit={(_, merge) => onSave(note.id, (stored) => merge({ body: stored }).body.trim())}
      onSaved={onClose}
    >
      <TextAreaField {...form.field('body')} rows={5} label={t('fields.note')} />
      <FormFooter isSaving={form.isSaving} onCancel={onClose} disabled={!form.values.body.trim()} />
    </Form>
  )
}
