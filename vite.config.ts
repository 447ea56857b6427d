import { resolve } from 'node:path'
import babel from '@rolldown/plugin-babel'
import tailwindcss from '@tailwindcss/vite'
import react, { reactCompilerPreset } from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import manifest from './package.json' with { type: 'json' }

export default defineConfig({
  root: 'app/renderer',
  plugins: [react(), babel({ presets: [reactCompilerPreset()] }), tailwindcss()],
  resolve: { tsconfigPaths: true },
  define: { 'import.meta.env.VITE_APP_VERSION': JSON.stringify(manifest.version) },
  build: { outDir: resolve(process.env.BUILD_DIR ?? 'build', 'dashboard'), emptyOutDir: true },
})
