import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { withReason } from '../sender';

/** The end of something small that a tap has begun, and that has no place on the page to fail in. */
export const notDone = (text: string) => Velmor.error((failure) => toast(withReason(text, failure)));

export const notLoaded = () => notDone('加载失败');
