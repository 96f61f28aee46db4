/** The group of a target's check photos. Those of its problems begin with it and "-". */
export const checkPhotoGroup = (taskId: string, targetId: string) => `safety-evaluation-${taskId}-${targetId}`;
