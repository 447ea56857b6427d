import { useTexts } from '@/foundation/texts/use-texts'
import { CopyButton } from '@/foundation/ui/copy-button'

/** Copies a phone number, an email address or an id. */
export function CopyDetail({ value, label }: { value: string; label?: string }) {
  const { t } = useTexts('customers')
  return (
    <CopyButton
      size="icon-xs"
      // On touch screens the larger button overlaps the lines beside it instead of moving them apart.
      className="text-muted-foreground pointer-coarse:-my-2"
      value={value}
      label={label ?? t('actions.copy', { value })}
      successToast={t('copied')}
    />
  )
}
