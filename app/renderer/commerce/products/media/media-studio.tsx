import { useState } from 'react'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Card, CardContent, CardHeader, CardTitle } from '@/foundation/ui/card'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { useDialog } from '@/foundation/ui/use-dialog'
import { MEDIA_ROLES, MEDIA_SCOPES, type MediaRole, type MediaScope, type Product, type ProductMedia } from '../product'
import { MediaCard } from './media-card'
import { MediaEditDialog } from './media-edit-dialog'
import { PhotoPreview } from './photo-preview'
import { PhotoUpload } from './photo-upload'
import { useMediaMutations } from './use-media-mutations'

/** Lists the photos of a product, and lets the user add, edit and delete them. */
export function MediaStudio({ product }: { product: Product }) {
  const { t } = useTexts('product-catalog')
  const { canWrite } = useRights()
  const mutations = useMediaMutations(product.id)
  const [role, setRole] = useState<MediaRole | ''>('')
  const [scope, setScope] = useState<MediaScope | ''>('')
  const editing = useDialog<ProductMedia>()
  const shown = product.media.filter(
    (photo) => (!role || photo.role === role) && (!scope || photo.scope_kind === scope),
  )
  const isBusy = [mutations.upload, mutations.assignMedia, mutations.updateMedia, mutations.deleteMedia].some(
    ({ isPending }) => isPending,
  )
  return (
    <div className="flex flex-col gap-4">
      {canWrite && <PhotoUpload product={product} mutations={mutations} />}
      <Card>
        <CardHeader className="flex-row flex-wrap items-center justify-between gap-2">
          <CardTitle className="flex items-center gap-2">
            {t('media.title')}
            <Badge variant="secondary">{product.media.length}</Badge>
          </CardTitle>
          <div className="flex flex-wrap gap-2">
            <FilterSelect
              label={t('media.filterRole')}
              allLabel={t('media.allRoles')}
              value={role}
              onChange={setRole}
              choices={MEDIA_ROLES.map((value) => ({ value, label: t(`media.roles.${value}`) }))}
            />
            <FilterSelect
              label={t('media.chooseTarget')}
              allLabel={t('media.allScopes')}
              value={scope}
              onChange={setScope}
              choices={MEDIA_SCOPES.map((value) => ({ value, label: t(`media.scope.${value}`) }))}
            />
          </div>
        </CardHeader>
        <CardContent className="flex flex-col gap-4">
          {shown.length > 0 ? (
            <ul className="grid grid-cols-[repeat(auto-fill,minmax(13rem,1fr))] gap-3">
              {shown.map((photo) => (
                <MediaCard
                  key={photo.id}
                  product={product}
                  photo={photo}
                  isBusy={isBusy}
                  onEdit={() => editing.open(photo)}
                  onDelete={() => mutations.deleteMedia.mutate(photo.id)}
                />
              ))}
            </ul>
          ) : (
            <p className="py-8 text-center text-muted-foreground text-sm">{t('media.empty')}</p>
          )}
          <PhotoPreview product={product} />
        </CardContent>
      </Card>
      {editing.subject && (
        <MediaEditDialog
          key={editing.opening}
          {...editing.dialog}
          photo={product.media.find(({ id }) => id === editing.subject?.id) ?? editing.subject}
          updateMedia={mutations.updateMedia}
        />
      )}
    </div>
  )
}
