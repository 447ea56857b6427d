import { useTexts } from '@/foundation/texts/use-texts'
import { CopyButton } from '@/foundation/ui/copy-button'

/** Takes a number or an address along. */
export function CopyDetail({ value, label }: { value: string; label?: string }) {
  const { t } = useTexts('customers')
  return (
    <CopyButton
      size="icon-xs"
      // For fingers it reaches over the lines beside it, which then stay close.
      className="text-muted-foreground pointer-coarse:-my-2"
      value={value}
      label={label ?? t('actions.copy', { value })}
      done={t('copied')}
    />
  )
}
