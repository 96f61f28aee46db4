import closure from './closure/closure-entries';

export default [...closure];
