import {
  CircleAlert,
  FileText,
  Film,
  Image as ImageIcon,
  type LucideIcon,
  Music,
  ShieldCheck,
  TriangleAlert,
} from 'lucide-react'
import { type FormEvent, useId } from 'react'
import { resolveApiUrl } from '@/foundation/connection/urls'
import { useObjectUrl } from '@/foundation/files/use-object-url'
import { Field, TextAreaField, TextField } from '@/foundation/form/fields'
import { useForm } from '@/foundation/form/use-form'
import { formatFileSize } from '@/foundation/format/numbers'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DialogFooter } from '@/foundation/ui/dialog'
import { RadioGroup, RadioGroupItem } from '@/foundation/ui/radio-group'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import type { DeliveryPolicy } from './knowledge-source'

/** A stored file to be added to the knowledge base. */
export interface KnowledgeAsset {
  mediaRefId: string
  /** Suggested values for the form, like the next two. */
  title?: string
  annotation?: string
  deliveryPolicy?: DeliveryPolicy
  fileName?: string
  mimeType?: string
  /** A kind of chat media, such as `image` or `document`. */
  kind?: string
  size?: number
  viewUrl?: string
  /** The file itself, if it was selected on this device. */
  localFile?: File
  /** "update" adds the file as a new version of `target`. */
  mode?: 'create' | 'update'
  target?: KnowledgeAssetTarget | null
}

export interface KnowledgeAssetTarget {
  sourceId: string
  title: string
  canonicalRef?: string
  expectedCurrentVersionId?: string
}

export interface KnowledgeAssetValues {
  mediaRefId: string
  title: string
  annotation?: string
  deliveryPolicy: DeliveryPolicy
}

export type KnowledgeSubmitState = 'idle' | 'adding' | 'processing' | 'already' | 'error'

interface KnowledgeAssetDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  asset: KnowledgeAsset | null
  /**
   * The state of adding this file. Callers should store it by `mediaRefId`, so that the next file starts with "idle".
   */
  submitState: KnowledgeSubmitState
  errorMessage?: string | null
  /** Sends the values. Callers report the result through `submitState` and `errorMessage`. */
  onSubmit: (values: KnowledgeAssetValues) => Promise<void> | void
}

/** Asks for the title, note and delivery policy of a file before it is added to the knowledge base. */
export function KnowledgeAssetDialog({ asset, ...props }: KnowledgeAssetDialogProps) {
  return asset && <AssetDialog {...props} asset={asset} />
}

function AssetDialog(props: KnowledgeAssetDialogProps & { asset: KnowledgeAsset }) {
  const { open, onOpenChange, asset, ...submission } = props
  const { t } = useTexts('knowledge')
  const updates = asset.mode === 'update'
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="2xl"
      title={updates ? t('chat:knowledgeAction.dialog.updateTitle') : t('assetDialog.title')}
      description={updates ? t('chat:knowledgeAction.dialog.updateDescription') : t('assetDialog.description')}
    >
      <AssetForm key={asset.mediaRefId} asset={asset} onClose={() => onOpenChange(false)} {...submission} />
    </TitledDialog>
  )
}

interface AssetFormProps extends Pick<KnowledgeAssetDialogProps, 'submitState' | 'errorMessage' | 'onSubmit'> {
  asset: KnowledgeAsset
  onClose: () => void
}

const MAX_ANNOTATION_LENGTH = 16_384

function AssetForm({ asset, submitState, errorMessage, onSubmit, onClose }: AssetFormProps) {
  const { t } = useTexts('knowledge')
  // Unedited fields follow the asset, because the caller may learn more about it later.
  const edits = useForm(undefined, {
    title: asset.title?.trim() || asset.fileName?.trim() || '',
    annotation: asset.annotation?.trim() ?? '',
    deliveryPolicy: asset.deliveryPolicy ?? 'internal_only',
  })
  const policy = edits.field('deliveryPolicy')
  const title = edits.values.title.trim()
  const annotation = edits.values.annotation.trim()

  const updates = asset.mode === 'update'
  const busy = submitState === 'adding' || submitState === 'processing'
  const isSent = busy || submitState === 'already'
  useUnsavedWarning(!isSent && edits.isDirty)
  const canSubmit = title !== '' && asset.mediaRefId.trim() !== '' && !busy

  async function submit(event: FormEvent) {
    event.preventDefault()
    event.stopPropagation()
    if (!canSubmit) return
    const mediaRefId = asset.mediaRefId.trim()
    const { deliveryPolicy } = edits.values
    try {
      await onSubmit({ mediaRefId, title, ...(annotation && { annotation }), deliveryPolicy })
    } catch {
      // The caller reports the error through `submitState`.
    }
  }

  return (
    <form onSubmit={submit} className="contents">
      <FileCard asset={asset} title={title} />
      {updates && asset.target && <TargetCard target={asset.target} />}

      <TextField
        {...edits.field('title')}
        required
        error={title ? undefined : t('common:invalid.required')}
        label={t('assetDialog.titleLabel')}
        hint={t('assetDialog.titleHint')}
        placeholder={t('assetDialog.titlePlaceholder')}
      />
      <TextAreaField
        {...edits.field('annotation')}
        maxLength={MAX_ANNOTATION_LENGTH}
        label={t('assetDialog.annotationLabel')}
        hint={t('assetDialog.annotationHint')}
        placeholder={t('assetDialog.annotationPlaceholder')}
      />
      <Field group label={t('assetDialog.policyLabel')} hint={t('assetDialog.policyHint')}>
        {({ id }) => (
          <PolicyChoice
            value={policy.value}
            onChange={policy.onChange}
            labelledBy={`${id}-label`}
            describedBy={`${id}-note`}
          />
        )}
      </Field>

      <DialogFooter>
        {/* Always visible in the footer, even if the form is scrolled. */}
        <SubmitNotice state={submitState} errorMessage={errorMessage} />
        <Button type="button" variant="outline" onClick={onClose}>
          {t('common:close')}
        </Button>
        <Button type="submit" disabled={!canSubmit}>
          {submitState === 'error'
            ? t('chat:knowledgeAction.actions.retryCreate')
            : updates
              ? t('chat:knowledgeAction.actions.update')
              : t('assetDialog.actions.submit')}
        </Button>
      </DialogFooter>
    </form>
  )
}

function FileCard({ asset, title }: { asset: KnowledgeAsset; title: string }) {
  const { tOr } = useTexts('chat')
  const { fileName, mediaRefId, kind, mimeType, size = 0 } = asset
  return (
    <div className="flex items-center gap-4 rounded-lg border border-border bg-surface p-3 max-sm:flex-col max-sm:items-stretch">
      <KnowledgeAssetPreview asset={asset} />
      <div className="flex min-w-0 flex-1 flex-col gap-1">
        <p className="wrap-anywhere font-medium">{fileName || title || mediaRefId}</p>
        <p className="truncate font-mono text-muted-foreground text-xs" title={mediaRefId}>
          {mediaRefId}
        </p>
        <div className="mt-1 flex flex-wrap gap-1.5">
          {kind && <Badge variant="secondary">{tOr(`media.${kind}`, kind)}</Badge>}
          {mimeType && <Badge variant="outline">{mimeType}</Badge>}
          {size > 0 && <Badge variant="outline">{formatFileSize(size)}</Badge>}
        </div>
      </div>
    </div>
  )
}

const PREVIEW = 'h-28 w-full shrink-0 overflow-hidden rounded-md sm:w-44'

function KnowledgeAssetPreview({ asset }: { asset: KnowledgeAsset }) {
  const { t } = useTexts('knowledge')
  const localUrl = useObjectUrl(asset.viewUrl ? undefined : asset.localFile)
  const url = asset.viewUrl ? resolveApiUrl(asset.viewUrl) : localUrl

  if (url && asset.kind === 'image')
    return (
      <img
        src={url}
        alt={asset.fileName || asset.mediaRefId}
        className={cn(PREVIEW, 'border border-border bg-muted object-contain')}
      />
    )
  if (url && asset.kind === 'video')
    return (
      // Half a second in, because many videos start with a black frame.
      <video
        src={`${url}#t=0.5`}
        muted
        playsInline
        preload="metadata"
        className={cn(PREVIEW, 'bg-black object-contain')}
      />
    )
  if (url && asset.kind === 'audio')
    // biome-ignore lint/a11y/useMediaCaption: there are no captions to a file that was just received
    return <audio src={url} controls className="w-full shrink-0 sm:w-60" />
  const Icon = KIND_ICONS.get(asset.kind) ?? FileText
  return (
    <div
      className={cn(
        PREVIEW,
        'flex flex-col items-center justify-center gap-1.5 border border-border border-dashed text-muted-foreground text-xs',
      )}
    >
      <Icon aria-hidden className="size-6" />
      {t('assetDialog.previewFallback')}
    </div>
  )
}

const KIND_ICONS = new Map<string | undefined, LucideIcon>([
  ['image', ImageIcon],
  ['video', Film],
  ['audio', Music],
])

function TargetCard({ target }: { target: KnowledgeAssetTarget }) {
  const { t } = useTexts('chat')
  return (
    <div className="flex flex-col gap-0.5 rounded-lg border border-info-border bg-info-muted/50 px-3 py-2.5 text-sm">
      <div className="flex items-center justify-between gap-2">
        <span className="text-muted-foreground text-xs">{t('knowledgeAction.dialog.updateTarget')}</span>
        <Badge variant="info">{t('knowledgeAction.dialog.updateMode')}</Badge>
      </div>
      <span className="wrap-anywhere font-medium">{target.title}</span>
      {target.canonicalRef && (
        <span className="truncate font-mono text-muted-foreground text-xs">{target.canonicalRef}</span>
      )}
    </div>
  )
}

interface PolicyChoiceProps {
  value: DeliveryPolicy
  onChange: (policy: DeliveryPolicy) => void
  labelledBy: string
  describedBy: string
}

function PolicyChoice({ value, onChange, labelledBy, describedBy }: PolicyChoiceProps) {
  const { t } = useTexts('knowledge')
  const id = useId()
  return (
    <RadioGroup value={value} onValueChange={onChange} aria-labelledby={labelledBy} aria-describedby={describedBy}>
      {POLICIES.map(([policy, Icon]) => (
        <label
          key={policy}
          htmlFor={`${id}-${policy}`}
          className={cn(
            'flex cursor-pointer items-center gap-3 rounded-lg border border-border bg-surface px-3 py-2.5 transition-colors hover:bg-muted/60',
            'has-data-checked:border-primary has-data-checked:bg-brand-muted/50',
          )}
        >
          <Icon aria-hidden className="size-4 shrink-0 text-muted-foreground" />
          <span className="flex min-w-0 flex-1 flex-col">
            <span id={`${id}-${policy}-label`} className="font-medium text-sm">
              {t(`deliveryPolicy.${policy}.label`)}
            </span>
            <span id={`${id}-${policy}-description`} className="text-muted-foreground text-xs">
              {t(`deliveryPolicy.${policy}.description`)}
            </span>
          </span>
          <RadioGroupItem
            id={`${id}-${policy}`}
            value={policy}
            aria-labelledby={`${id}-${policy}-label`}
            aria-describedby={`${id}-${policy}-description`}
          />
        </label>
      ))}
    </RadioGroup>
  )
}

const POLICIES: [DeliveryPolicy, LucideIcon][] = [
  ['never', CircleAlert],
  ['internal_only', ShieldCheck],
  ['external_allowed', ShieldCheck],
]

function SubmitNotice({ state, errorMessage }: { state: KnowledgeSubmitState; errorMessage?: string | null }) {
  const { t } = useTexts('knowledge')
  if (state === 'idle') return null
  if (state === 'error') {
    return (
      <Alert variant="destructive" icon={<TriangleAlert />} className="mb-1 w-full">
        <AlertTitle>{t('assetDialog.state.error')}</AlertTitle>
        <AlertDescription>{errorMessage || t('assetDialog.state.errorDescription')}</AlertDescription>
      </Alert>
    )
  }
  return (
    <Alert tone="brand" icon={<ShieldCheck />} className="mb-1 w-full">
      <AlertTitle>{t(`assetDialog.state.${state}`)}</AlertTitle>
      <AlertDescription>
        {state === 'already' ? t('assetDialog.state.alreadyDescription') : t('assetDialog.state.processingDescription')}
      </AlertDescription>
    </Alert>
  )
}
