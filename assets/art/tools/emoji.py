#!/usr/bin/env python3
"""emoji.py FOLDER: draws the emoji that players type, 100 to a sheet.

Emoji.txt lists the characters of each picture, in the order of the sheets. What needs the variation
selector U+FE0F to be shown as a picture ends with it. Skin tones have no pictures of their own, and
neither have countries. Needs the Debian package unicode-data.
"""
import json
import re
import sys
import unicodedata
from pathlib import Path

NAMES = Path('/usr/share/unicode/emoji/emoji-test.txt')
ICONS = Path('node_modules/@iconify-json/fluent-emoji/icons.json')
LINE = re.compile(r'([0-9A-F ]+?) *; fully-qualified *# \S+ E[\d.]+ (.*)')
COLUMNS, CELL, MARGIN = 10, 48, 1
SELECTOR, SKIN_TONES = 0xFE0F, range(0x1F3FB, 0x1F400)
# Where the icons have names of their own.
RENAMED = {'smiling-face-with-open-hands': 'hugging-face', 'face-with-crossed-out-eyes': 'knocked-out-face',
           'enraged-face': 'pouting-face', 'kiss': 'kiss-mark', 'couple-with-heart': 'two-hearts',
           'family': 'busts-in-silhouette', 'people-holding-hands': 'handshake', 'women-holding-hands': 'handshake',
           'men-holding-hands': 'handshake', 'woman-and-man-holding-hands': 'handshake', 'pinata': 'piata',
           'red-triangle-pointed-up': 'red-triangle', 'black-bird': 'blackbird'}
PEOPLE = {'people': 'person', 'men': 'man', 'women': 'woman', 'merman': 'man-merpeople', 'mermaid': 'woman-merpeople',
          'merperson': 'person-merpeople', 'blond': 'blonde'}


def read_icons():
    """Returns the drawing of each icon. Some are another one mirrored."""
    listed = json.loads(ICONS.read_text())
    # The library that draws them fails on a gradient that was skewed until nothing is left of it.
    icons = {name: icon['body'].replace('skewY(-90)', 'rotate(-90)') for name, icon in listed['icons'].items()}
    for name, alias in listed['aliases'].items():
        icons[name] = f'<g transform="translate(32) scale(-1 1)">{icons[alias["parent"]]}</g>'
    return icons


def icon_of(name, icons):
    """Returns the icon for a name such as "woman: blond hair"; None without one."""
    plain = unicodedata.normalize('NFKD', name).encode('ascii', 'ignore').decode().lower()
    plain = re.sub(r"['.!():,]", '', plain.replace('#', 'hashtag').replace('*', 'asterisk'))
    words = re.sub('[^a-z0-9]+', '-', plain).strip('-')
    person = '-'.join(PEOPLE.get(word, word) for word in words.split('-'))
    turned = re.sub('^deaf-(.*)', r'\1-deaf', person)
    for found in words, RENAMED.get(words), person, turned, 'person-' + words:
        if found in icons:
            return found
    return None


def read_pictures(icons):
    """Yields the characters and the icon of each emoji."""
    for line in NAMES.read_text().splitlines():
        match = LINE.match(line)
        if not match:
            continue
        numbers = [int(code, 16) for code in match[1].split()]
        is_letter = numbers[0] < 0x2030 or 0x2C00 <= numbers[0] < 0x1F000  # such as keycaps
        icon = icon_of(match[2], icons)
        if is_letter or not icon or any(each in SKIN_TONES for each in numbers):
            continue
        text = ''.join(chr(each) for each in numbers if each != SELECTOR)
        yield text + (chr(SELECTOR) if len(numbers) == 2 and numbers[1] == SELECTOR else ''), icon


def draw_sheet(icons):
    """Returns the SVG of a sheet."""
    side = COLUMNS * CELL
    svg = [f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" '
           f'width="{side}" height="{side}" viewBox="0 0 {side} {side}">']
    for place, body in enumerate(icons):
        x, y = place % COLUMNS * CELL + MARGIN, place // COLUMNS * CELL + MARGIN
        size = CELL - 2 * MARGIN
        svg.append(f'<svg x="{x}" y="{y}" width="{size}" height="{size}" viewBox="0 0 32 32">{body}</svg>')
    return ''.join(svg + ['</svg>'])


def main():
    folder = Path(sys.argv[1])
    folder.mkdir(parents=True, exist_ok=True)
    icons = read_icons()
    pictures = list(read_pictures(icons))
    size = COLUMNS * COLUMNS
    for first in range(0, len(pictures), size):
        bodies = [icons[icon] for _, icon in pictures[first:first + size]]
        (folder / f'emoji-{first // size}.svg').write_text(draw_sheet(bodies))
    (folder / 'Emoji.txt').write_text(''.join(text + '\n' for text, _ in pictures))


if __name__ == '__main__':
    main()
