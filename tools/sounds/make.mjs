// Makes the sounds of the game: node tools/sounds/make.mjs [NAME...]. Needs oggenc, which Debian has
// in vorbis-tools.
import { effects } from './effects.mjs';
import * as music from './music.mjs';

const assets = new URL('../../assets/', import.meta.url).pathname;
const folderOf = name => assets + (name.startsWith('music') ? 'music/' : 'sounds/');
const named = (kind, sounds) => Object.entries(sounds).map(([name, make]) => [`${kind}_${name}`, make]);
const wanted = process.argv.slice(2);

for (const [name, make] of [...named('sound', effects), ...named('music', music)])
  if (!wanted.length || wanted.includes(name)) make().save(`${folderOf(name)}${name}.ogg`);
