/** The phone lets the app take or choose no photos. The message tells the user why. */
export class CameraRefusal extends Error {}
