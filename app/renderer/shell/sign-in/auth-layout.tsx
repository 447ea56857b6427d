import type { ReactNode } from 'react'
import { useUiStore } from '@/foundation/session/ui-store'
import { LANGUAGES } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { BrandMark } from '../brand'

interface AuthLayoutProps {
  title: string
  /** The title of the browser tab. Defaults to `title`. */
  tabTitle?: string
  description?: ReactNode
  children?: ReactNode
}

/** The frame of all pages that precede the dashboard: sign-in, workspace choice and notices. */
export function AuthLayout({ title, tabTitle = title, description, children }: AuthLayoutProps) {
  return (
    <div className="flex min-h-dvh flex-col">
      <title>{`${tabTitle} · Tavelmir`}</title>
      <main className="flex flex-1 flex-col items-center justify-center px-4 py-10">
        <div className="w-full max-w-sm">
          <BrandMark className="mx-auto mb-5 size-10" />
          <div className="rounded-xl border border-border bg-surface p-6 shadow-sm">
            <h1 className="text-center font-semibold text-xl tracking-[-0.01em]">{title}</h1>
            {description && (
              <p className="mt-1.5 text-balance text-center text-muted-foreground text-sm">{description}</p>
            )}
            <div className="mt-5 flex flex-col gap-4">{children}</div>
          </div>
        </div>
      </main>
      <LanguageSwitch />
    </div>
  )
}

function LanguageSwitch() {
  const { language } = useTexts('common')
  const setLanguage = useUiStore((state) => state.setLanguage)
  return (
    <footer className="flex justify-center gap-1 pb-6">
      {LANGUAGES.map(([value, name]) => (
        <Button
          key={value}
          type="button"
          variant="ghost"
          size="sm"
          lang={value}
          aria-pressed={value === language}
          className="font-normal text-muted-foreground aria-pressed:font-medium aria-pressed:text-foreground"
          onClick={() => setLanguage(value)}
        >
          {name}
        </Button>
      ))}
    </footer>
  )
}
