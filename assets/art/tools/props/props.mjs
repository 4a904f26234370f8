import { field } from './field.mjs';

export const props = [...field];
