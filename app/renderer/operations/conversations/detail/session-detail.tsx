import { Eye, Pencil, RotateCcw, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import type { Session } from '@/chat/session'
import { formatCount } from '@/foundation/format/numbers'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { IconButton } from '@/foundation/ui/icon-button'
import { LocalTime } from '@/foundation/ui/local-time'
import { RecordAction, RecordHeader } from '@/foundation/ui/record-header'
import { RenameForm } from '@/foundation/ui/rename-form'
import { Spinner } from '@/foundation/ui/spinner'
import { useDialog } from '@/foundation/ui/use-dialog'
import { sessionAgent, sessionTitle } from '../session-texts'
import { useSessionChanges, useSessionPreview } from '../use-sessions'
import { SessionSummaryBanner } from './session-summary-banner'
import { SessionTranscript } from './session-transcript'

/** The transcript of a session, updated live. */
export function SessionDetail({ session }: { session: Session }) {
  const { t } = useTexts('sessions')
  const navigate = useNavigate()
  const { key, channel, metadata, messageCount, updated, inputTokens, outputTokens } = session
  const preview = useSessionPreview(key)
  const { patchSession, resetSession, deleteSession } = useSessionChanges(key)
  const [isRenaming, setRenaming] = useState(false)
  const deletion = useDialog()
  const resetting = useDialog()
  return (
    <div className="flex h-full flex-col">
      <div className="flex flex-col gap-3 border-border border-b px-4 py-3 sm:px-6">
        <RecordHeader
          backTo={ROUTES.SESSIONS}
          backLabel={t('detail.back')}
          name={sessionTitle(session)}
          renaming={
            isRenaming && (
              <RenameForm
                value={session.label || metadata?.chat_title || metadata?.display_name || ''}
                label={t('detail.rename')}
                rename={patchSession}
                onClose={() => setRenaming(false)}
              />
            )
          }
          status={
            !isRenaming && (
              <IconButton
                size="icon-xs"
                label={t('detail.rename')}
                className="text-muted-foreground max-md:hidden"
                onClick={() => setRenaming(true)}
              >
                <Pencil />
              </IconButton>
            )
          }
          details={
            <>
              <Badge variant="outline">{sessionAgent(session)}</Badge>
              {channel && channel !== 'ws' && (
                <Badge variant="secondary">
                  <Eye aria-hidden />
                  {channel}
                </Badge>
              )}
              {metadata?.username && <span>@{metadata.username}</span>}
              {metadata?.peer_kind && <Badge variant="outline">{metadata.peer_kind}</Badge>}
              <span>
                {messageCount || (preview.data?.messages.length ?? 0)} {t('detail.messages')}
              </span>
              <LocalTime date={updated} form="dateTime" />
              {inputTokens !== undefined && (
                <span>
                  {formatCount(inputTokens)} {t('detail.in')} / {formatCount(outputTokens)} {t('detail.out')}
                </span>
              )}
            </>
          }
          actions={
            <>
              <RecordAction
                icon={<Pencil />}
                label={t('detail.rename')}
                onClick={() => setRenaming(true)}
                className="md:hidden"
              />
              <RecordAction icon={<RotateCcw />} label={t('detail.reset')} onClick={() => resetting.open(true)} />
              <RecordAction
                variant="destructive-outline"
                icon={<Trash2 />}
                label={t('detail.delete')}
                onClick={() => deletion.open(true)}
              />
            </>
          }
        />
        {preview.data?.summary && <SessionSummaryBanner summary={preview.data.summary} />}
      </div>
      <DataState
        query={preview}
        skeleton={<Spinner className="m-auto size-6" />}
        isEmpty={({ messages }) => messages.length === 0}
        empty={<EmptyState className="m-auto" title={t('detail.empty')} />}
      >
        {({ messages }) => <SessionTranscript messages={messages} />}
      </DataState>
      <ConfirmDialog
        {...deletion.dialog}
        title={t('deleteDialog.title')}
        description={t('deleteDialog.description')}
        confirmLabel={t('detail.delete')}
        variant="destructive"
        onConfirm={async () => {
          await deleteSession.mutateAsync()
          navigate(ROUTES.SESSIONS)
        }}
      />
      <ConfirmDialog
        {...resetting.dialog}
        title={t('resetDialog.title')}
        description={t('resetDialog.description')}
        confirmLabel={t('detail.reset')}
        onConfirm={() => resetSession.mutateAsync()}
      />
    </div>
  )
}
