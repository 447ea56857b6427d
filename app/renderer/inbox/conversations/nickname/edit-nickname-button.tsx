import { Pencil } from 'lucide-react'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from '@/foundation/ui/icon-button'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { InboxConversation } from '../inbox-conversation'
import { ConversationNicknameDialog } from './conversation-nickname-dialog'

/** Beside the conversation's name, for those who may change it. */
export function EditNicknameButton({ conversation }: { conversation: InboxConversation }) {
  const { t } = useTexts('customer-inbox')
  const { canWrite } = useRights()
  // Another conversation may come on screen under the window.
  const editing = useDialog<InboxConversation>()
  return (
    <>
      {canWrite && (
        <IconButton
          size="icon-xs"
          label={t('actions.editNickname')}
          className="text-muted-foreground pointer-coarse:-mx-2"
          onClick={() => editing.open(conversation)}
        >
          <Pencil />
        </IconButton>
      )}
      {editing.subject && (
        <ConversationNicknameDialog
          key={editing.opening}
          {...editing.dialog}
          conversation={editing.subject.id === conversation.id ? conversation : editing.subject}
        />
      )}
    </>
  )
}
