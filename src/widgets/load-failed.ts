import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';

/** Failure callback of what a page loads: tells the user. */
export const loadFailed = () => Velmor.error((failure) => toast(failure?.message ?? failure?.msg ?? '加载失败'));
