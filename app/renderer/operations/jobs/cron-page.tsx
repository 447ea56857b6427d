import { useState } from 'react'
import { useLocation, useNavigate, useParams } from 'react-router'
import { useFreshRecord } from '@/foundation/form/use-fresh-record'
import { ROUTES } from '@/foundation/routes'
import { CronJobDetail } from './detail/job-detail'
import { JobList } from './list/job-list'
import { useCronJobs } from './use-cron-jobs'

/** The list of scheduled jobs, or the job whose id is in the path. */
export function CronPage() {
  const { id } = useParams()
  return id ? <StoredJob key={id} id={id} /> : <JobList />
}

function StoredJob({ id }: { id: string }) {
  const { search } = useLocation()
  const navigate = useNavigate()
  const { query, jobs } = useCronJobs()
  const fresh = useFreshRecord(query)
  const job = jobs.find((one) => one.id === id)
  // Kept when another user deletes the job, because it may have unsaved edits.
  const [opened, setOpened] = useState(job)
  if (job && job !== opened) setOpened(job)
  if (!opened) return <JobList />
  // The query string contains the state of the list, for the way back.
  const list = ROUTES.CRON + search
  return (
    <CronJobDetail
      job={opened}
      fresh={fresh}
      isGone={!job}
      list={<JobList />}
      backTo={list}
      onDeleted={() => navigate(list)}
    />
  )
}
