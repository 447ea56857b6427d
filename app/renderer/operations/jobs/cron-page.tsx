import { useState } from 'react'
import { useLocation, useNavigate, useParams } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { CronJobDetail } from './detail/job-detail'
import { JobList } from './list/job-list'
import { useCronJobs } from './use-cron-jobs'

/** The workspace's scheduled jobs: their list, or the one that the address names. */
export function CronPage() {
  const { id } = useParams()
  const { search } = useLocation()
  const navigate = useNavigate()
  const { jobs } = useCronJobs()
  const job = id ? jobs.find((one) => one.id === id) : undefined
  const [opened, setOpened] = useState(job)
  if (job && job !== opened) setOpened(job)
  if (!opened || opened.id !== id) return <JobList />
  // The address keeps the state of the list meanwhile.
  const list = ROUTES.CRON + search
  return (
    <CronJobDetail
      key={id}
      job={opened}
      isGone={!job}
      list={<JobList />}
      backTo={list}
      onDeleted={() => navigate(list)}
    />
  )
}
