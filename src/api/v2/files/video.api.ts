import { client } from '../../client';

export class VideoApi extends client('VideoApi', '/api/v2/sourceExtension/{enterpriseId}/iot', {
  apiV2SourceExtensionEnterpriseIdIotControllingPost: 'POST /controlling?provider&CameraIndexCode&Action&Command&Speed&PresetIndex',
  apiV2SourceExtensionEnterpriseIdIotManualCaptureGet: 'GET /manualCapture?cameraIndexCode&provider',
  apiV2SourceExtensionEnterpriseIdIotPlaybackURLsPost: 'POST /playbackURLs?provider&CameraIndexCode&RecordLocation&Protocol&Transmode&BeginTime&EndTime&Uuid&Expand',
  apiV2SourceExtensionEnterpriseIdIotPreviewURLsGet: 'GET /previewURLs?iotId&protocol&provider',
}) {}
