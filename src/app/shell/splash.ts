/** Takes the page frame's cover away; the first screen is there. */
export function uncover(): void {
  const splash = document.getElementById('SplashScreen');
  splash?.classList.add('gone');
  setTimeout(() => splash?.remove(), 250);
}
