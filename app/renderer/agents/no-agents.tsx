import { Suspense } from 'react'
import { Link } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { useAgents } from './use-agents'

/** Stands where an agent would be chosen. Where the workspace has none it says so, and leads whoever may make one there. */
export function NoAgents(props: { isProblem?: boolean }) {
  const { data } = useAgents().query
  if (data?.length !== 0) return null
  return (
    // Few screens have these texts at hand.
    <Suspense>
      <Note {...props} />
    </Suspense>
  )
}

function Note({ isProblem }: { isProblem?: boolean }) {
  const { t } = useTexts('agents')
  const { canWrite } = useRights()
  return (
    <span data-problem={isProblem ? '' : undefined} className={isProblem ? 'text-danger' : undefined}>
      {t('list.emptyTitle')}.{' '}
      {canWrite && (
        <Link to={ROUTES.AGENTS} className="text-brand underline underline-offset-4">
          {t('list.create')}
        </Link>
      )}
    </span>
  )
}
