// node genie.mjs ART_DIR
// Writes figures/fx_genie: for each quality a halo that opens and then turns, and a banner that unrolls.
import fs from 'node:fs';
import path from 'node:path';

const art = process.argv[2], out = path.join(art, 'figures/fx_genie');
const { ramps, tiers } = JSON.parse(fs.readFileSync(path.join(art, 'palette.json'), 'utf8'));
const slots = [], animations = {};

function addHalo(part, colour) {
  const rays = Array.from({ length: 12 }, (_, i) => `<path d="M0 0L-40-300H40Z" transform="rotate(${i * 30})"/>`);
  fs.writeFileSync(path.join(out, part + '.svg'),
    '<svg xmlns="http://www.w3.org/2000/svg" width="600" height="600" viewBox="-300 -300 600 600">\n' +
    `<defs><radialGradient id="g" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="300"><stop offset="0.2" stop-color="${colour}"/>` +
    `<stop offset="1" stop-color="${colour}" stop-opacity="0"/></radialGradient></defs>\n` +
    `<g fill="url(#g)"><circle r="300" opacity="0.4"/>${rays.join('')}</g>\n</svg>\n`);
  slots.push({ part, bone: 'light', size: [600, 600], pivot: [300, 300], hidden: true });
}
const showing = (part, duration, loop, light, more = {}) =>
  ({ duration, loop, tracks: { light }, show: { [part]: [[0, 1]] }, ...more });
const growing = (duration, end) => [[0, 0], [duration, end, 'out']];

fs.mkdirSync(out, { recursive: true });
tiers.plain.slice(0, 5).forEach((ramp, index) => {
  const quality = index + 1, halo = `halo_${quality}`, banner = `banner_${quality}`;
  addHalo(halo, ramps[ramp][0]);
  fs.copyFileSync(path.join(art, `icons/dragons/dragon_banner_${quality}.svg`), path.join(out, banner + '.svg'));
  slots.push({ part: banner, bone: 'light', size: [390, 104], pivot: [195, 52], hidden: true });
  animations[`lv${quality}_00`] = showing(halo, 0.3, false, { scaleX: growing(0.3, 1), scaleY: growing(0.3, 1) });
  animations[`lv${quality}_01`] = showing(halo, 2, true, { rotate: [[0, 0], [2, 30, 'linear']] });
  animations[`Lv.${quality}`] = showing(banner, 0.25, false, { scaleX: growing(0.25, 1) });
});
addHalo('burst', ramps.sun[0]);
animations.shengji = showing('burst', 0.6, false, { scaleX: growing(0.6, 1.6), scaleY: growing(0.6, 1.6) },
  { opacity: { burst: [[0.2, 1], [0.6, 0, 'linear']] } });

const bones = [{ name: 'root', x: 0, y: 0 }, { name: 'light', parent: 'root', x: 0, y: 0 }];
fs.writeFileSync(path.join(out, 'rig.json'), JSON.stringify({ name: 'fx_genie', bones, slots, animations }) + '\n');
