// Draws scenes/surround/night.svg: the valley by night, which fills the window around the game.
// It is dark and calm, so that the eye stays on the game in its middle.
import fs from 'node:fs';

const W = 1920, H = 1200;
let seed = 7;
const random = () => (seed = seed * 16807 % 2147483647) / 2147483647;
const times = (count, make) => Array.from({ length: count }, (_, i) => make(i)).join('\n');
const round = number => +number.toFixed(1);

const crest = (level, swell, phase) => x =>
  level + swell * (Math.sin(x / 260 + phase) + 0.5 * Math.sin(x / 113 + phase * 2)) - 120 * (2 * x / W - 1) ** 2;

const hill = (height, fill) =>
  `<path d="M0 ${H}${times(W / 16 + 1, i => `L${i * 16} ${round(height(i * 16))}`).replaceAll('\n', '')}V${H}z" fill="${fill}"/>`;

const firs = (height, count, size, fill) => times(count, i => {
  const x = (i + random()) * W / count, scale = size * (0.6 + random() * 0.6);
  return `<path transform="translate(${round(x)} ${round(height(x) + 8)}) scale(${scale.toFixed(2)})" fill="${fill}" stroke="${fill}" stroke-width="5" stroke-linejoin="round" d="M0-100 18-66H9L27-34H15L35 0H-35L-15-34H-27L-9-66H-18z"/>`;
});

const stars = times(170, () =>
  `<circle cx="${round(random() * W)}" cy="${round(random() ** 1.4 * 720)}" r="${round(0.8 + random() ** 3 * 2.2)}" fill="#CDD6FB" opacity="${(0.25 + random() * 0.55).toFixed(2)}"/>`);

const fireflies = times(26, () =>
  `<circle cx="${round(random() * W)}" cy="${round(900 + random() * 280)}" r="${round(7 + random() * 9)}" fill="url(#firefly)"/>`);

const far = crest(800, 44, 1), middle = crest(940, 30, 3.4), near = crest(1090, 22, 5.1);
const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${W}" height="${H}" viewBox="0 0 ${W} ${H}">
<linearGradient id="sky" x2="0" y2="1"><stop stop-color="#12163C"/><stop offset=".4" stop-color="#232B6E"/><stop offset=".7" stop-color="#4A4F9E"/></linearGradient>
<radialGradient id="halo"><stop stop-color="#CDD6FB" stop-opacity=".3"/><stop offset="1" stop-color="#CDD6FB" stop-opacity="0"/></radialGradient>
<radialGradient id="firefly"><stop offset=".15" stop-color="#FFE98F" stop-opacity=".9"/><stop offset=".3" stop-color="#FFC536" stop-opacity=".25"/><stop offset="1" stop-color="#FFC536" stop-opacity="0"/></radialGradient>
<rect width="${W}" height="${H}" fill="url(#sky)"/>
${stars}
<circle cx="1590" cy="270" r="210" fill="url(#halo)"/>
<path d="M1596 212a58 58 0 1 0 46 84 48 48 0 0 1-46-84z" fill="#F8ECD4"/>
${hill(far, '#2F3A8C')}
${firs(middle, 34, 0.6, '#232B6E')}
${hill(middle, '#232B6E')}
${firs(near, 15, 1.5, '#161B48')}
${hill(near, '#161B48')}
${fireflies}
</svg>
`;
const folder = new URL('../scenes/surround/', import.meta.url);
fs.mkdirSync(folder, { recursive: true });
fs.writeFileSync(new URL('night.svg', folder), svg);
