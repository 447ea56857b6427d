import { LocalBackend } from '../backend/server'

await LocalBackend.start({ port: Number(process.argv[2]) })
