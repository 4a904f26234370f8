import { field } from './field.mjs';
import { space } from './space.mjs';

export const props = [...field, ...space];
