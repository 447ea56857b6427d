// Bundles all styles into one file, after the theme on which they build. The stylesheets of the areas are small, and
// each would cost another request.
import.meta.glob(['../*/**/*.css', '!../webchat/**'], { eager: true })
