import centre from './centre/centre-entries';
import closure from './closure/closure-entries';

export default [...centre, ...closure];
