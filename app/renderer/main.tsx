import { Suspense } from 'react'
import { createRoot } from 'react-dom/client'
import { translatorReady } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'

function App() {
  const { t } = useTexts('common')
  return (
    <p>
      {t('rows', { count: 2 })} {t('common:errors.serverError')}
    </p>
  )
}
translatorReady.then(() =>
  createRoot(document.getElementById('root') as HTMLElement).render(
    <Suspense>
      <App />
    </Suspense>,
  ),
)
