/** True when the member has denied the app the camera; false when the browser doesn't tell. */
export async function isCameraDenied(): Promise<boolean> {
  try {
    return (await navigator.permissions.query({ name: 'camera' })).state === 'denied'
  } catch {
    return false
  }
}
