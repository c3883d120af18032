/** Sample pictures as SVG text. The same seed always gives the same picture. */
export function sleeve(seed: string, title?: string, artist?: string): string
export function disc(seed: string): string
export function portrait(seed: string, name?: string): string
export function avatar(seed: string, name?: string): string
export function badge(seed: string, name?: string): string
export function sign(seed: string, name?: string): string
export const GOODS_KINDS: string[]
export function goods(seed: string, kind?: string, title?: string): string
export function banner(seed: string, text?: string): string
export const PHOTO_KINDS: string[]
export function photo(seed: string, kind?: string): string
