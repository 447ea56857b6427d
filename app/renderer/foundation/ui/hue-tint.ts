import type { CSSProperties } from 'react'
import './hue-tint.css'

/**
 * Border, ground and text at a hue of its own, so that the values of a family can be told apart at a glance:
 * `<Badge variant="outline" {...hueTint(205)}>`. A strength near 0 makes it grey.
 */
export function hueTint(hue: number, strength = 1) {
  return { className: 'hue-tint', style: { '--hue': hue, '--strength': strength } as CSSProperties }
}
