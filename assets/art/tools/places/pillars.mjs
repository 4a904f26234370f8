// The pillars of the climb: a sky, a top, a shaft that repeats and a foot for each of the three.
import {
  WHITE, GOLD, ICE, RED, BLUE, IRIS, ROSE, TEAL, CREAM, STONE, GRASS, LEAF, NIGHT, mix, times, lit, curved, disc, box,
  glow, clip, poly, oval,
} from './paint.mjs';
import { cloudBank, sparkle, stars, birds, bush, vine } from './land.mjs';
import { chest, laurel } from './things.mjs';

const LOOKS = { dragons: [BLUE, CREAM, RED], fairies: [ROSE, CREAM, TEAL], runes: [IRIS, STONE, BLUE] };

const shaft = (y, height, stone) => [
  box(-90, y, 180, height, 0, curved(stone)), [-62, 62].map(x => box(x - 5, y, 10, height, 0, stone[2], 0.6)),
];
const slab = (y, width, stone) => [box(-width / 2, y + 6, width, 34, 14, stone[3]), box(-width / 2, y, width, 34, 14, lit(stone))];

export default open => {
  const place = open('pillars');
  for (const [name, [air, stone, trim]] of Object.entries(LOOKS)) {
    place.fixed(`sky_${name}`, [0, 0, 960, 1040], () =>
      clip(poly([0, 0, 960, 0, 960, 1040, 0, 1040], 32),
        box(0, 0, 960, 1040, 0, [air[2], air[1], air[0]]), stars(24, [20, 20, 920, 420]),
        birds(760, 200), cloudBank(1020, 50, [WHITE, mix(air[0], WHITE, 0.5)], 1100, 0.7),
      ),
    );
    place.fixed(`top_${name}`, [-200, 0, 400, 320], () => [
      glow(0, 140, 140, GOLD[0], 0.9), shaft(250, 70, stone), slab(236, 220, stone), slab(204, 290, stone),
      chest(0, 208, 1.25, trim, GOLD, 'full'), sparkle(-130, 100, 22), sparkle(126, 70, 28),
    ]);
    place.fixed(`shaft_${name}`, [-120, 0, 240, 200], () => [
      shaft(0, 200, stone), box(-18, 0, 36, 200, 0, mix(air[3], NIGHT, 0.4)), vine(-84, 70, 90),
    ]);
    place.fixed(`foot_${name}`, [-300, 0, 600, 160], () => [
      oval(0, 120, 290, 36, lit(GRASS)), shaft(0, 40, stone), slab(24, 230, stone), slab(58, 310, stone),
      bush(-200, 126, 0.7, LEAF, WHITE), bush(200, 128, 0.6, LEAF, ROSE[0]),
    ]);
  }
  place.fixed('fill', [0, 0, 24, 200], () => box(0, 0, 24, 200, 0, curved(GOLD)));
  place.fixed('light', [-56, -56, 112, 112], () => [glow(0, 0, 56, GOLD[0], 1), sparkle(0, 0, 40)]);
  place.fixed('seal', [-56, -56, 112, 112], () => [disc(0, 3, 53, GOLD[3]), disc(0, -1, 51, lit(GOLD)), disc(0, -1, 41, GOLD[2], 0.6)]);
  place.fixed('laurel', [-110, -110, 220, 220], () => laurel(0, 0, 84));
  place.fixed('ledge', [-190, -50, 380, 100], () => [
    oval(0, 14, 180, 32, ICE[2]), times(5, i => disc(-128 + i * 64, i % 2 ? -4 : 4, 38, [WHITE, ICE[1]])),
  ]);
};
