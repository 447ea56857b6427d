export function WelcomePage() {
  return <h1>Tavelmir</h1>
}
