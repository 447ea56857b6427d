import { TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import type { InboxConversation } from '../inbox-conversation'
import { useRenameConversation } from '../use-conversation-changes'

const MAX_LENGTH = 120

interface ConversationNicknameDialogProps {
  conversation: InboxConversation
  open: boolean
  onOpenChange: (open: boolean) => void
}

export function ConversationNicknameDialog({ conversation, ...dialog }: ConversationNicknameDialogProps) {
  const { t } = useTexts('customer-inbox')
  return (
    <TitledDialog {...dialog} size="md" title={t('customName.title')} description={t('customName.description')}>
      <NicknameForm conversation={conversation} onClose={() => dialog.onOpenChange(false)} />
    </TitledDialog>
  )
}

function NicknameForm({ conversation, onClose }: { conversation: InboxConversation; onClose: () => void }) {
  const { t } = useTexts('customer-inbox')
  const rename = useRenameConversation()
  const current = conversation.customName ?? ''
  const form = useForm(undefined, { name: current })
  const name = form.values.name.trim()
  // Spreading counts an emoji as one character, `length` would count two.
  const length = [...name].length
  const isTooLong = length > MAX_LENGTH
  return (
    <Form
      form={form}
      whileSaving="editable"
      onSubmit={() => rename.mutateAsync({ conversation, name })}
      onSaved={onClose}
    >
      <div className="relative">
        <TextField
          {...form.field('name')}
          label={t('customName.label')}
          placeholder={t('customName.placeholder')}
          hint={t('customName.hint')}
          error={isTooLong ? t('customName.tooLong', { max: MAX_LENGTH }) : undefined}
        />
        <span
          className={cn(
            'absolute top-0 right-0 text-xs tabular-nums',
            isTooLong ? 'font-semibold text-danger' : 'text-muted-foreground',
          )}
        >
          {length}/{MAX_LENGTH}
        </span>
      </div>
      {conversation.displayName && (
        <dl className="flex gap-3 text-sm">
          <dt className="text-muted-foreground">{t('customName.channelName')}</dt>
          <dd className="wrap-anywhere min-w-0">{conversation.displayName}</dd>
        </dl>
      )}
      <FormFooter isSaving={form.isSaving} onCancel={onClose} disabled={isTooLong || name === current} />
    </Form>
  )
}
