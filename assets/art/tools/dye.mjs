// Recolours drawings: each function maps every "#RRGGBB" of a text.
const toRgb = hex => [1, 3, 5].map(at => parseInt(hex.slice(at, at + 2), 16));
const toHex = rgb => '#' + rgb.map(v => Math.round(v).toString(16).padStart(2, '0')).join('').toUpperCase();
const mapColours = (text, change) => text.replace(/#[0-9A-Fa-f]{6}\b/g, hex => toHex(change(toRgb(hex))));

// Turns the hues between `from` and `to` degrees by `turn`, and leaves the others.
export const turnHues = (text, from, to, turn) => mapColours(text, rgb => {
  const [r, g, b] = rgb, high = Math.max(...rgb), span = high - Math.min(...rgb);
  if (!span) return rgb;
  const hue = 60 * (high === r ? ((g - b) / span + 6) % 6 : high === g ? (b - r) / span + 2 : (r - g) / span + 4);
  if (hue < from || hue > to) return rgb;
  return [5, 3, 1].map(n => {
    const k = (n + (hue + turn + 360) / 60) % 6;
    return high - span * Math.max(0, Math.min(k, 4 - k, 1));
  });
});

// Replaces each colour by the one of its brightness on a ramp from dark to light.
export const onRamp = (text, ramp) => mapColours(text, ([r, g, b]) => {
  const place = (0.3 * r + 0.59 * g + 0.11 * b) / 255.01 * (ramp.length - 1), step = Math.floor(place);
  const dark = toRgb(ramp[step]), light = toRgb(ramp[step + 1]);
  return dark.map((v, i) => v + (light[i] - v) * (place - step));
});
