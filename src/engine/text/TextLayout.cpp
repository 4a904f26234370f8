#include "engine/text/TextLayout.h"

#include "engine/text/Lengths.h"

namespace {

// Tolerance, so that a text fits the box that was measured for it in spite of rounding.
constexpr float kTolerance = 0.01f;

}  // namespace

// Calls `use` for each line, from the top. Returns false when a word had to be split.
template <class Use>
bool TextLayout::Break(float size, float width, Use use) const {
  const float limit = style.wrap ? width + kTolerance : std::numeric_limits<float>::infinity();
  const size_t count = CharacterCount();
  size_t first, breakAt, whole, run = 0;
  float indent;
  bool uncut = true;
  auto begin = [&](size_t character) {
    first = breakAt = whole = character;
    while (run + 1 < runs.size() && runs[run + 1].first <= character) ++run;
    indent = runs[run].first == character ? runs[run].start : runs[run].indent;
  };
  auto widthTo = [&](size_t end) {
    if (end == first) return indent;
    return indent + (characters[end].x - characters[first].x) * size +
           style.spacing * float(end - first - 1);
  };
  // A line that begins with a label breaks after it, if that leaves a line for the whole name.
  auto keepNameWhole = [&] {
    size_t name = labelEnd;
    while (name < breakAt && characters[name].space) ++name;
    bool fits = (characters[count].x - characters[name].x) * size <= limit;
    return name < breakAt && characters[name].mayBreak && fits ? name : breakAt;
  };
  begin(0);
  for (size_t i = 0; i < count;) {
    const Character& character = characters[i];
    if (character.newLine) {
      use(Line{first, i, indent, widthTo(i)});
      begin(++i);
      continue;
    }
    if (character.mayBreak) breakAt = i;
    if (!character.joined) whole = i;
    if (character.space || whole == first || widthTo(i + 1) <= limit) {
      ++i;
      continue;
    }
    if (breakAt == first) {
      breakAt = whole;
      uncut = false;
    }
    if (first < labelEnd) breakAt = keepNameWhole();
    size_t end = breakAt;
    while (end > first && characters[end - 1].space) --end;
    use(Line{first, end, indent, widthTo(end)});
    begin(i = breakAt);
  }
  use(Line{first, count, indent, widthTo(count)});
  return uncut;
}

void TextLayout::SetColor(Color color, bool withRing) {
  if (style.color == color && showsRing == withRing) return;
  style.color = color;
  showsRing = withRing;
  quadScale = 0;
}

Vec2 TextLayout::PreferredSize(float width) const {
  Vec2 needed;
  Break(style.size, width, [&](const Line& line) {
    needed.x = std::max(needed.x, line.width);
    needed.y += style.lineStep * style.size;
  });
  return needed;
}

// The line spacing above the first line and below the last one is not counted.
bool TextLayout::Fits(float size) const {
  float widest = 0, height = size - style.lineStep * size;
  bool uncut = Break(size, box.x, [&](const Line& line) {
    widest = std::max(widest, line.width);
    height += style.lineStep * size;
  });
  return uncut && widest <= box.x + kTolerance && height <= box.y + kTolerance;
}

// Returns how wide a line may be. Centred lines are of about one length, so that the last isn't
// left with a single word.
float TextLayout::LineLimit() const {
  if (!style.wrap || style.align != TextAlign::Center) return box.x;
  auto countLines = [&](float width) {
    size_t count = 0;
    bool uncut = Break(size, width, [&](const Line&) { ++count; });
    return uncut ? count : SIZE_MAX;
  };
  const size_t needed = countLines(box.x);
  if (needed == 1 || needed == SIZE_MAX) return box.x;
  float low = 0, high = box.x;
  while (high - low > size / 4) {
    float middle = (low + high) / 2;
    (countLines(middle) > needed ? low : high) = middle;
  }
  return high;
}

void TextLayout::Fit(Vec2 newBox) {
  box = {ClampLength(newBox.x, 0), ClampLength(newBox.y, 0)};
  size = style.size;
  if (style.smallest > 0 && style.smallest < size && !Fits(size)) {
    int low = std::max(int(style.smallest), 1), high = int(std::ceil(size));
    while (high - low > 1) {
      int middle = (low + high) / 2;
      (Fits(float(middle)) ? low : high) = middle;
    }
    size = float(low);
  }

  lines.clear();
  Break(size, LineLimit(), [&](const Line& line) { lines.push_back(line); });
  const float step = style.lineStep * size;
  float top = (step * float(lines.size()) - box.y) * float(style.anchor) / 2;
  // A single line stays where it is expected, whichever way it runs.
  const bool isFlushRight = lines.size() > 1 && characters.back().level % 2;
  const TextAlign align =
      isFlushRight && style.align == TextAlign::Left ? TextAlign::Right : style.align;
  for (Line& line : lines) {
    line.x += (box.x - line.width) * float(align) / 2;
    line.top = top;
    top -= step;
  }
  if (runsBothWays)
    for (const Line& line : std::exchange(lines, {})) AddParts(line);
  quadScale = 0;
}

// Divides a line into parts that run one way, in reading order.
void TextLayout::AddParts(const Line& line) {
  const size_t before = lines.size();
  int level = 0;
  for (size_t i = line.first; i <= line.end; ++i) {
    // The end of the line is a place of its own: a caret may stand there.
    const uint8_t own = i < line.end ? characters[i].level : characters.back().level;
    level = std::max<int>(level, own);
    if (i == line.first || own != lines.back().level) {
      lines.push_back(line);
      lines.back().first = i;
      lines.back().level = own;
      lines.back().continues = i > line.first;
    }
    lines.back().end = std::min(i + 1, line.end);
  }

  std::vector<Line*> shown;  // from left to right
  for (size_t i = before; i < lines.size(); ++i) shown.push_back(&lines[i]);
  for (; level > 0; --level) {
    auto isInside = [&](const Line* part) { return part->level >= level; };
    for (auto from = shown.begin(); from != shown.end();) {
      from = std::find_if(from, shown.end(), isInside);
      auto to = std::find_if_not(from, shown.end(), isInside);
      std::reverse(from, to);
      from = to;
    }
  }
  float x = line.x;
  for (Line* part : shown) {
    const float width = Advance(part->first, part->end);
    part->x = part->level % 2 ? x + width : x;
    x += width;
  }
}

size_t TextLayout::LineCount() const {
  return size_t(std::ranges::count(lines, false, &Line::continues));
}

size_t TextLayout::FittingCount() const {
  size_t first = 0;  // of the whole line
  for (const Line& line : lines) {
    if (!line.continues) first = line.first;
    if (lines[0].top - line.top + size > box.y + kTolerance) return line.first;
    if (line.width <= box.x + kTolerance) continue;
    for (size_t i = line.first; i < line.end; ++i) {
      if (Advance(first, i + 1) > box.x + kTolerance) return i;
    }
  }
  return CharacterCount();
}

// Returns the last line that begins at or before a character.
const TextLayout::Line* TextLayout::LineOf(size_t character) const {
  auto after = std::upper_bound(lines.begin(), lines.end(), character,
                                [](size_t at, const Line& line) { return at < line.first; });
  return lines.data() + (after - lines.begin()) - 1;
}

Rect TextLayout::CharacterRect(size_t character) const {
  if (lines.empty()) return {};
  const Line& line = *LineOf(character);
  const float step = style.lineStep * size;
  if (character == CharacterCount()) return {StartX(line, character), line.top - step, 0, step};
  return {PenX(line, character), line.top - step, Advance(character, character + 1), step};
}

std::vector<Rect> TextLayout::Rects(size_t first, size_t end) const {
  std::vector<Rect> rects;
  if (lines.empty()) return rects;
  for (const Line* line = LineOf(first); line <= &lines.back() && line->first < end; ++line) {
    size_t from = std::max(first, line->first), to = std::min(end, line->end);
    if (from >= to) continue;
    const float step = style.lineStep * size;
    auto [left, right] = std::minmax({StartX(*line, from), StartX(*line, to)});
    rects.push_back({left, line->top - step, right - left, step});
  }
  return rects;
}

// Returns the letter that begins at an offset of the text, or else the next one.
size_t TextLayout::CharacterAt(size_t offset) const {
  auto found = std::ranges::lower_bound(characters, offset, {}, &Character::offset);
  return std::min(size_t(found - characters.begin()), CharacterCount());
}

Rect TextLayout::CaretRect(Caret caret) const {
  if (lines.empty()) return {};
  const size_t next = CharacterAt(caret.offset);
  const bool atBorder = next > 0 && characters[next].level != characters[next - 1].level;
  const Line& line = *LineOf(caret.staysBehind && atBorder ? next - 1 : next);
  const float step = style.lineStep * size;
  return {StartX(line, next), line.top - step, 0, step};
}

// Returns the caret with the least distance. Those for which it is infinite don't count.
template <class Distance>
std::optional<TextLayout::Caret> TextLayout::FindCaret(Distance distance) const {
  std::optional<Caret> nearest;
  float least = INFINITY;
  for (const Character& letter : characters) {
    if (letter.joined) continue;
    for (bool staysBehind : {false, true}) {
      const Caret caret{letter.offset, staysBehind};
      const float found = distance(CaretRect(caret));
      if (found >= least) continue;
      least = found;
      nearest = caret;
    }
  }
  return nearest;
}

TextLayout::Caret TextLayout::CaretAt(Vec2 point) const {
  auto nearest = FindCaret([&](Rect place) {
    float lines = std::max({0.f, point.y - place.Top(), place.y - point.y});
    return std::abs(place.x - point.x) + 1000 * lines;
  });
  return nearest.value_or(Caret{});
}

TextLayout::Caret TextLayout::MoveCaret(Caret caret, bool toRight) const {
  const Rect from = CaretRect(caret);
  auto beside = FindCaret([&](Rect place) {
    float distance = toRight ? place.x - from.x : from.x - place.x;
    return place.y == from.y && distance > kTolerance ? distance : INFINITY;
  });
  if (beside) return *beside;
  // At the end of a line, on to the one before or after it.
  const bool isOnwards = toRight != (characters.back().level % 2);
  return {isOnwards ? NextLetter(caret.offset) : PreviousLetter(caret.offset)};
}

size_t TextLayout::NextLetter(size_t offset) const {
  size_t letter = std::min(CharacterAt(offset) + 1, CharacterCount());
  while (characters[letter].joined) ++letter;
  return characters[letter].offset;
}

size_t TextLayout::PreviousLetter(size_t offset) const {
  size_t letter = std::max<size_t>(CharacterAt(offset), 1) - 1;
  while (letter > 0 && characters[letter].joined) --letter;
  return characters[letter].offset;
}

size_t TextLayout::PictureBefore(size_t offset) const {
  const size_t next = CharacterAt(offset);
  const bool isPicture = next > 0 && characters[next - 1].font == kSprite;
  return isPicture ? characters[next - 1].offset : offset;
}

int TextLayout::LinkAt(Vec2 point) const {
  for (size_t i = 0; i < links.size(); ++i) {
    for (const Rect& rect : Rects(links[i].first, links[i].end)) {
      if (rect.Contains(point)) return int(i);
    }
  }
  return -1;
}
