import type { CSSProperties } from 'react'
import './hue-tint.css'

/**
 * Returns the props for border, background and text colours with a hue of their own, which distinguish similar values:
 * `<Badge variant="outline" {...hueTint(205)}>`. A strength near 0 results in grey.
 */
export function hueTint(hue: number, strength = 1) {
  return { className: 'hue-tint', style: { '--hue': hue, '--strength': strength } as CSSProperties }
}
