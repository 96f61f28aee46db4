/*
 * Paints a brick wall on a random pale ground, writes a caption and the current time over it, and
 * yields the canvas through toJpeg.
 */
import { toJpeg } from '@app/platform/camera/redraw-picture';

/** A picture for test builds, each with its time and a colour of its own. */
export function drawSamplePhoto(): Promise<Blob> {
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width: 900, height: 1200 });
  const context = canvas.getContext('2d')!;
  context.fillStyle = `hsl(${Math.random() * 360} 25% 72%)`;
  context.fillRect(0, 0, 900, 1200);
  context.strokeStyle = 'rgb(0 0 0 / 30%)';
  context.lineWidth = 6;
  // Odd rows shift left by half a brick: they start at -112.5, and the fifth brick, from 787.5 to
  // 1012.5, fills the right edge.
  for (let row = 0; row < 12; row++)
    for (let brick = 0; brick < 5; brick++) context.strokeRect((brick - (row % 2) / 2) * 225, row * 100, 225, 100);
  context.fillStyle = '#14202c';
  context.font = '72px sans-serif';
  context.textAlign = 'center';
  context.fillText('示例照片', 450, 560);
  context.fillText(new Date().toLocaleTimeString('zh-CN'), 450, 670);
  return toJpeg(canvas, 0.8);
}
