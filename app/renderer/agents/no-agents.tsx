import { Suspense } from 'react'
import { Link } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { useAgents } from './use-agents'

/** A notice that the workspace has no agents, with a link to create one. Renders nothing if there are agents. */
export function NoAgents(props: { isError?: boolean }) {
  const { data } = useAgents().query
  if (data?.length !== 0) return null
  return (
    // Most screens haven't loaded the texts of the agents yet.
    <Suspense>
      <Note {...props} />
    </Suspense>
  )
}

function Note({ isError }: { isError?: boolean }) {
  const { t } = useTexts('agents')
  const { canWrite } = useRights()
  return (
    <span data-error={isError ? '' : undefined} className={isError ? 'text-danger' : undefined}>
      {t('list.emptyTitle')}.{' '}
      {canWrite && (
        <Link to={ROUTES.AGENTS} className="text-brand underline underline-offset-4">
          {t('list.create')}
        </Link>
      )}
    </span>
  )
}
