import { useEffect, useState } from 'react'
import { useHttp } from '@/foundation/connection/use-http'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Spinner } from '@/foundation/ui/spinner'

/**
 * A screenshot from a tool's browser, loaded on request with the user's credentials. Call this in the component of the
 * tool call, not of its details, so that the image is still there when the details are opened again.
 */
export function useDebugScreenshot(url: string | undefined) {
  const http = useHttp()
  const [isWanted, setIsWanted] = useState(false)
  const [image, setImage] = useState<string>()
  const [hasFailed, setHasFailed] = useState(false)

  useEffect(() => {
    if (!isWanted || !url) return
    let isCancelled = false
    let objectUrl: string | undefined
    http.fetchBlob(url).then(
      (blob) => {
        if (isCancelled) return
        objectUrl = URL.createObjectURL(blob)
        setImage(objectUrl)
      },
      () => {
        if (isCancelled) return
        setHasFailed(true)
        setIsWanted(false)
      },
    )
    return () => {
      isCancelled = true
      setImage(undefined)
      if (objectUrl) URL.revokeObjectURL(objectUrl)
    }
  }, [http, url, isWanted])

  function toggle() {
    setHasFailed(false)
    setIsWanted(!isWanted)
  }
  return { image, isLoading: isWanted && !image, hasFailed, toggle }
}

export function DebugScreenshot({ image, isLoading, hasFailed, toggle }: ReturnType<typeof useDebugScreenshot>) {
  const { t } = useTexts('common')
  return (
    <div className="flex flex-col items-start gap-2">
      <Button type="button" variant="outline" size="sm" disabled={isLoading} onClick={toggle}>
        {isLoading && <Spinner />}
        {t(image ? 'hideDebugScreenshot' : 'viewDebugScreenshot')}
      </Button>
      {hasFailed && (
        <p role="alert" className="text-danger text-sm">
          {t('debugScreenshotLoadFailed')}
        </p>
      )}
      {image && (
        <img src={image} alt={t('debugScreenshotAlt')} className="max-w-full rounded-md border border-border" />
      )}
    </div>
  )
}
