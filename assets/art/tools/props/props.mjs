import { field } from './field.mjs';
import { space } from './space.mjs';
import { story } from './story.mjs';
import { treasure } from './treasure.mjs';

export const props = [...field, ...space, ...story, ...treasure];
