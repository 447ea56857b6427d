import { Trash2 } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { useDialog } from '@/foundation/ui/use-dialog'

interface DeleteCampaignCardProps {
  /** The current value of the name field, even if it isn't saved yet. */
  name: string
  onDelete: () => Promise<unknown>
}

export function DeleteCampaignCard({ name, onDelete }: DeleteCampaignCardProps) {
  const { t } = useTexts('customers')
  const deletion = useDialog()
  return (
    <Card className="border-danger-border">
      <CardHeader>
        <CardTitle className="text-danger">{t('care.detail.deleteTitle')}</CardTitle>
        <CardDescription>{t('care.detail.deleteHint')}</CardDescription>
      </CardHeader>
      <CardContent>
        <Button type="button" variant="destructive-outline" onClick={() => deletion.open(true)}>
          <Trash2 />
          {t('care.detail.delete')}
        </Button>
      </CardContent>
      <ConfirmDialog
        {...deletion.dialog}
        title={t('care.deleteTitle')}
        description={t('care.detail.deleteConfirm', { name })}
        confirmLabel={t('care.delete')}
        variant="destructive"
        onConfirm={onDelete}
      />
    </Card>
  )
}
