// All styles come in one file, after the theme, on which they build: those of the areas are small, and each would be one
// more to wait for.
import.meta.glob(['../*/**/*.css', '!../webchat/**'], { eager: true })
