import { ImageUp } from 'lucide-react'
import { useRef, useState } from 'react'
import { useFileDrop } from '@/foundation/files/use-file-drop'
import { SelectField } from '@/foundation/form/fields'
import { formatBytes } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import { cn } from '@/foundation/ui/cn'
import { Spinner } from '@/foundation/ui/spinner'
import { MEDIA_ROLES, MEDIA_SCOPES, type Product, sellableVariants } from '../product'
import { ALLOWED_MEDIA_TYPES } from './check-photos'
import { optionValuesOf } from './media-target'
import type { MediaMutations } from './use-media-mutations'
import { type PhotoTarget, usePhotoUpload } from './use-photo-upload'

/** Uploads chosen or dropped photos for the product, an option value or a variant. */
export function PhotoUpload({ product, mutations }: { product: Product; mutations: MediaMutations }) {
  const { t } = useTexts('product-catalog')
  const { uploading, uploadProductMedia, maxUploadBytes } = usePhotoUpload(product, mutations)
  const [target, setTarget] = useState<PhotoTarget>({ scope: 'product', id: '', role: 'primary' })
  const targets =
    target.scope === 'variant'
      ? sellableVariants(product.variants).map(({ id, variant_sku }) => ({ value: id, label: variant_sku }))
      : optionValuesOf(product).map(({ value, label }) => ({ value: value.id, label }))
  const isReady = target.scope === 'product' || targets.some(({ value }) => value === target.id)
  const input = useRef<HTMLInputElement>(null)
  const send = (files: File[]) => void uploadProductMedia(files, target)
  const drop = useFileDrop(isReady ? send : undefined)

  return (
    <Card>
      <CardHeader>
        <CardTitle>{t('media.upload')}</CardTitle>
        <CardDescription>
          {t('media.dropzoneSubtitle', {
            maxSize: maxUploadBytes ? formatBytes(maxUploadBytes) : t('media.configuredLimit'),
          })}
        </CardDescription>
      </CardHeader>
      <CardContent className="flex flex-col gap-4">
        <div className="grid items-start gap-4 sm:grid-cols-3">
          <SelectField
            label={t('media.chooseTarget')}
            value={target.scope}
            onChange={(scope) => setTarget({ ...target, scope, id: '' })}
            choices={MEDIA_SCOPES.map((value) => ({ value, label: t(`media.scope.${value}`) }))}
          />
          {target.scope !== 'product' && (
            <SelectField
              required
              label={t(target.scope === 'variant' ? 'variants.title' : 'options.title')}
              placeholder={t('media.chooseTarget')}
              value={target.id}
              onChange={(id) => setTarget({ ...target, id })}
              choices={targets}
            />
          )}
          <SelectField
            label={t('media.filterRole')}
            value={target.role}
            onChange={(role) => setTarget({ ...target, role })}
            choices={MEDIA_ROLES.map((value) => ({ value, label: t(`media.roles.${value}`) }))}
          />
        </div>
        <button
          type="button"
          // If the button were disabled, the browser would open a file that is dropped on it.
          aria-disabled={!isReady}
          onClick={() => isReady && input.current?.click()}
          {...drop.target}
          className={cn(
            'flex flex-col items-center gap-1 rounded-lg border border-input border-dashed bg-background px-4 py-7 text-center transition-colors',
            isReady ? 'hover:border-ring hover:bg-muted' : 'cursor-not-allowed opacity-60',
            drop.isOver && 'border-ring bg-brand-muted',
          )}
        >
          <ImageUp aria-hidden className="mb-1 size-6 text-muted-foreground" />
          <span className="font-medium text-sm">{t('media.dropzoneTitle')}</span>
          <span className="text-muted-foreground text-sm">
            {target.scope === 'product'
              ? t('media.assignmentProduct')
              : t(isReady ? 'media.assignmentSelected' : 'media.assignmentRequired')}
          </span>
        </button>
        <input
          ref={input}
          type="file"
          multiple
          hidden
          aria-label={t('media.upload')}
          accept={ALLOWED_MEDIA_TYPES.join(',')}
          onChange={({ target: chooser }) => {
            const files = [...(chooser.files ?? [])]
            // Otherwise choosing the same file again would trigger no event.
            chooser.value = ''
            if (files.length > 0) send(files)
          }}
        />
        {uploading.length > 0 && (
          <div role="status" className="flex gap-2 rounded-lg border border-border bg-background px-3 py-2 text-sm">
            <Spinner className="mt-0.5" />
            <div className="min-w-0">
              {t('media.uploading', { count: uploading.length })}
              <ul className="text-muted-foreground text-xs">
                {uploading.map((file, index) => (
                  // biome-ignore lint/suspicious/noArrayIndexKey: two files can have the same name
                  <li key={index} className="truncate">
                    {file.name}
                  </li>
                ))}
              </ul>
            </div>
          </div>
        )}
      </CardContent>
    </Card>
  )
}
