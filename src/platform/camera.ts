/** Whether the member keeps the camera from the app. A browser that doesn't tell counts as one that doesn't. */
export async function isCameraDenied(): Promise<boolean> {
  try {
    return (await navigator.permissions.query({ name: 'camera' })).state === 'denied'
  } catch {
    return false
  }
}
