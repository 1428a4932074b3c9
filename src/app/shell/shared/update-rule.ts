const numbers = (version: string) => version.split('.').map(part => parseInt(part, 10) || 0);

/** The server is a version ahead. Patches don't count, and neither does a server that names none. */
export function needsUpdate(app: string, server: string | null | undefined): boolean {
  if (!server) return false;
  const [appMajor = 0, appMinor = 0] = numbers(app);
  const [major = 0, minor = 0] = numbers(server);
  return major > appMajor || (major === appMajor && minor > appMinor);
}
