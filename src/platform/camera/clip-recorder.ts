export interface Clip {
  content: Blob;
  extension: string;
  seconds: number;
}

/** In the order of preference: every player knows the first ones. */
const FORMATS = {
  video: { 'video/mp4': 'mp4', 'video/webm': 'webm' },
  audio: { 'audio/mp4': 'm4a', 'audio/webm': 'webm' },
};

/** Records from the microphone, or with the camera. */
export class ClipRecorder {
  private constructor(
    readonly stream: MediaStream,
    private readonly recorder: MediaRecorder,
    private readonly extension: string,
  ) {}

  /** Fails when the phone has no such device or the user does not allow it. */
  static async open(isVideo: boolean): Promise<ClipRecorder> {
    const stream = await navigator.mediaDevices.getUserMedia({
      audio: true,
      video: isVideo && { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } },
    });
    const formats = Object.entries(isVideo ? FORMATS.video : FORMATS.audio);
    const [mimeType, extension] = formats.find(([type]) => MediaRecorder.isTypeSupported(type)) ?? formats[0];
    return new ClipRecorder(stream, new MediaRecorder(stream, { mimeType }), extension);
  }

  /** Resolves after `stop()`. */
  record(): Promise<Clip> {
    const { recorder, extension } = this;
    const start = Date.now();
    return new Promise((resolve, reject) => {
      recorder.ondataavailable = ({ data }) =>
        resolve({ content: data, extension, seconds: Math.round((Date.now() - start) / 1000) });
      recorder.onerror = () => reject(new Error('录制失败'));
      recorder.start();
    });
  }

  stop(): void {
    if (this.recorder.state === 'recording') this.recorder.stop();
  }

  close(): void {
    this.stream.getTracks().forEach((track) => track.stop());
  }
}
