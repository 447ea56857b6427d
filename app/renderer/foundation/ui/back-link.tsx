import { ArrowLeft } from 'lucide-react'
import { Link } from 'react-router'
import { useTexts } from '@/foundation/texts/use-texts'
import { buttonClasses } from './button'
import { cn } from './cn'

/** The way back to a list from where its record should be, but isn't. */
export function BackLink({ to }: { to: string }) {
  const { t } = useTexts('common')
  return (
    <Link to={to} className={cn(buttonClasses({ variant: 'ghost' }), '-ml-3 w-fit')}>
      <ArrowLeft />
      {t('back')}
    </Link>
  )
}
