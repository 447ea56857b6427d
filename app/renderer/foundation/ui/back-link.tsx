import { ArrowLeft } from 'lucide-react'
import { Link } from 'react-router'
import { useTexts } from '@/foundation/texts/use-texts'
import { buttonClasses } from './button'
import { cn } from './cn'

/** A link back to the list, for a page whose record doesn't exist. */
export function BackLink({ to }: { to: string }) {
  const { t } = useTexts('common')
  return (
    <Link to={to} className={cn(buttonClasses({ variant: 'ghost' }), '-ml-3 w-fit')}>
      <ArrowLeft />
      {t('back')}
    </Link>
  )
}
