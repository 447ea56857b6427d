import { Pencil } from 'lucide-react'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from '@/foundation/ui/icon-button'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { InboxConversation } from '../inbox-conversation'
import { ConversationNicknameDialog } from './conversation-nickname-dialog'

/** Opens the nickname dialog. Hidden from users who may not change the name. */
export function EditNicknameButton({ conversation }: { conversation: InboxConversation }) {
  const { t } = useTexts('customer-inbox')
  const { canWrite } = useRights()
  // The dialog keeps its conversation when another one is opened behind it.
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
