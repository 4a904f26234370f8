#include "engine/ui/TextInput.h"

#include <algorithm>
#include <vector>

#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Element.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Screen.h"

COMPONENT_SOURCE(TextInput)

namespace {

constexpr float kCaretWidth = 4;
constexpr std::string_view kBullet = "•";  // for each character of a password

// Whether the offset lies inside a multi-byte character.
bool IsInsideCharacter(std::string_view text, size_t at) {
  return at < text.size() && (text[at] & 0xC0) == 0x80;
}

size_t CountCharacters(std::string_view text) {
  size_t characters = 0;
  for (size_t i = 0; i < text.size(); ++i) characters += !IsInsideCharacter(text, i);
  return characters;
}

size_t NextOffset(const std::string& text, size_t at) {
  if (at < text.size()) Utf8::Next(text, at);
  return at;
}

size_t PreviousOffset(const std::string& text, size_t at) {
  if (at > 0) --at;
  while (IsInsideCharacter(text, at)) --at;
  return at;
}

// Returns the shift of a text, which spans `first` to `last`, that brings the part from `from` to
// `to` into the window and leaves as little of the window empty as possible.
float ShiftIntoView(float shift, Vec2 window, float first, float last, float from, float to) {
  shift = std::clamp(shift, std::min(0.f, window.y - last), std::max(0.f, window.x - first));
  return std::max(window.x - from, std::min(window.y - to, shift));
}

}  // namespace

void TextInput::OnCreate() {
  if (label) label->SetRich(false);
}

void TextInput::OnDeactivate() {
  if (Focused()) Pointer::Select(nullptr);
}

void TextInput::Focus() {
  if (Active()) Pointer::Select(this);
}
bool TextInput::Focused() const { return Pointer::Selected() == this; }

void TextInput::SetText(std::string_view value) {
  if (limit > 0) value = Utf8::Head16(value, limit);
  if (text == value) return;
  // If a handler filters the text, the caret stays before the same character.
  std::string rest = text.substr(caret);
  text = value;
  SetCaret(text.ends_with(rest) ? text.size() - rest.size() : caret);
}

void TextInput::Select(size_t from, size_t to, bool behind) {
  staysBehind = behind;
  anchor = std::min(from, text.size());
  caret = std::min(to, text.size());
  while (IsInsideCharacter(text, anchor)) --anchor;
  while (IsInsideCharacter(text, caret)) --caret;
  UpdateLabel();
}

void TextInput::InsertText(std::string_view typed) {
  auto [from, to] = std::minmax(caret, anchor);
  std::string before = text, added(typed);
  text.erase(from, to - from);
  for (char& each : added)
    if (uint8_t(each) < ' ') each = ' ';
  if (limit > 0) added = Utf8::Head16(added, limit - std::min<size_t>(limit, Utf8::Length16(text)));
  text.insert(from, added);
  const size_t end = from + added.size();
  Select(end, end, true);
  if (text != before) Raise(changed, text);
}

void TextInput::OnInput(const InputEvent& event) {
  using Kind = InputEvent::Kind;
  if (!Ready()) return;
  if (event.kind == Kind::Text) {
    composed.clear();
    InsertText(event.text);
  } else if (event.kind == Kind::Composition) {
    composed = event.text;
    UpdateLabel();
  } else if (event.kind == Kind::KeyDown && composed.empty()) {
    HandleKey(event);
  }
}

void TextInput::HandleKey(const InputEvent& key) {
  auto [from, to] = std::minmax(caret, anchor);
  bool selected = from != to;
  auto move = [&](size_t at) { Select(key.shift ? anchor : at, at); };
  auto copy = [&] {
    if (selected && !password) Platform::SetClipboard(text.substr(from, to - from));
  };
  switch (key.key) {
    case Key::Left:
    case Key::Right: return MoveSideways(key.key == Key::Right, key.shift);
    case Key::Home: return move(0);
    case Key::End: return move(text.size());
    case Key::Backspace: return EraseBefore();
    case Key::Delete: return EraseAfter();
    case Key::Tab: return FocusNeighbour(key.shift);
    case Key::Enter:
      submitted(text);
      if (Focused()) Pointer::Select(nullptr);
      return;
    default: break;
  }
  if (!key.control) return;
  switch (key.key) {
    case Key::A: return Select(0, text.size());
    case Key::C: return copy();
    case Key::X: return copy(), InsertText("");
    case Key::V: return InsertText(Platform::GetClipboard());
    default: return;
  }
}

void TextInput::MoveSideways(bool toRight, bool selects) {
  if (!label) return;
  TextLayout& laid = label->Laid();
  TextLayout::Caret moved{ShownSize({text.data(), caret}), staysBehind};
  if (caret == anchor || selects) {
    moved = laid.MoveCaret(moved, toRight);
  } else {
    TextLayout::Caret other{ShownSize({text.data(), anchor})};
    if ((laid.CaretRect(other).x > laid.CaretRect(moved).x) == toRight) moved = other;
  }
  const size_t at = OffsetOf(moved.offset);
  Select(selects ? anchor : at, at, moved.staysBehind);
}

// Erases the last character, which may be a mark on a letter, or a whole emoji.
void TextInput::EraseBefore() {
  if (caret == anchor && label && !password) anchor = label->Laid().PictureBefore(caret);
  if (caret == anchor) anchor = PreviousOffset(text, caret);
  InsertText("");
}

void TextInput::EraseAfter() {
  if (caret == anchor && label)
    anchor = OffsetOf(label->Laid().NextLetter(ShownSize({text.data(), caret})));
  InsertText("");
}

size_t TextInput::ShownSize(std::string_view part) const {
  return password ? CountCharacters(part) * kBullet.size() : part.size();
}

// Returns which offset of the text an offset of the shown one stands for.
size_t TextInput::OffsetOf(size_t shown) const {
  if (!password) return shown;
  size_t offset = 0;
  for (; shown > 0; shown -= kBullet.size()) offset = NextOffset(text, offset);
  return offset;
}

void TextInput::FocusNeighbour(bool backwards) {
  auto* view = node->GetInParents<ElementHost>();
  std::vector<TextInput*> fields;
  (view ? view->node : Scene::Root())->EachInChildren<TextInput>([&](TextInput* each) {
    if (each == this || (each->Active() && each->Ready())) fields.push_back(each);
  });
  if (backwards) std::ranges::reverse(fields);
  auto next = std::ranges::find(fields, this) + 1;
  TextInput* field = next == fields.end() ? fields.front() : *next;
  field->Select(0, field->text.size());
  field->Focus();
}

void TextInput::OnPointerClick(PointerEvent& event) {
  if (!Ready()) return;
  bool twice = Focused() && Time::Real() - tapped < 0.3;
  // A text that got the focus selected is meant to be replaced, and on a phone the first tap only
  // opens the keyboard.
  bool isOffered = Focused() && tapped == 0 && anchor != caret;
  tapped = Time::Real();
  if (twice || isOffered) return Select(0, text.size());
  if (label) {
    Vec2 point = TextToWorld().Inverse() * Display::View().Inverse() * event.position;
    auto [shown, behind] = label->Laid().CaretAt(point);
    const size_t at = OffsetOf(shown);
    Select(at, at, behind);
  }
  Focus();
}

void TextInput::OnSelect() {
  ShowState();
  Start(Blink());
  focused(text);
}

void TextInput::OnDeselect() {
  StopRoutines();
  Platform::StopText();
  composed.clear();
  tapped = 0;
  ShowState();
  // The handlers are not called when the focus is lost because the view closes.
  if (Active()) ended(text);
}

Routine TextInput::Blink() {
  for (;; caretShown = !caretShown, node->Touch()) co_await RealSeconds(0.5);
}

void TextInput::ShowState() {
  ShowVariant(!interactable ? "_off" : Focused() ? "_focus" : "");
  UpdateLabel();
}

void TextInput::UpdateLabel() {
  std::string shown = text;
  auto [from, to] = std::minmax(caret, anchor);
  if (!composed.empty()) shown.replace(from, to - from, composed);
  if (placeholder) placeholder->SetActive(shown.empty());
  if (!label) return;
  if (password) {
    size_t count = CountCharacters(shown);
    for (shown.clear(); count > 0; --count) shown += kBullet;
  }
  label->SetText(shown);
  Node* place = label->node;
  if (!Focused()) return place->SetAnchoredPosition({});

  TextLayout& laid = label->Laid();
  Vec2 box = place->Size(), shift = place->AnchoredPosition();
  Rect first = laid.CaretRect({0}), last = laid.CaretRect({shown.size()});
  auto [left, right] = std::minmax(first.x, last.x);
  Rect mark = CaretRect();
  place->SetAnchoredPosition(
      {ShiftIntoView(shift.x, {0, box.x}, left, right + kCaretWidth, mark.x, mark.Right()),
       ShiftIntoView(shift.y, {-box.y, 0}, last.y, first.Top(), mark.y, mark.Top())});
  caretShown = true;
  node->Touch();
  ReportCaret();
}

void TextInput::ReportCaret() {
  reportedCaret = CaretOnScreen();
  reportedScreen = Screen::Pixels();
  Platform::StartText(reportedCaret, password);
}

Rect TextInput::CaretOnScreen() const {
  Affine toScreen = Display::View() * TextToWorld();
  Rect mark = CaretRect();
  Vec2 corner = toScreen * mark.Min(), size = toScreen * mark.Max() - corner;
  return {corner.x, corner.y, size.x, size.y};
}

Affine TextInput::TextToWorld() const {
  Rect area = label->node->LocalRect();
  return label->node->World() * Affine::Make({area.x, area.Top()}, 0, {1, 1});
}

Rect TextInput::CaretRect() const {
  TextLayout::Caret place{ShownSize({text.data(), caret}), staysBehind};
  if (!composed.empty())
    place = {ShownSize({text.data(), std::min(caret, anchor)}) + ShownSize(composed), true};
  Rect rect = label->Laid().CaretRect(place);
  return {rect.x, rect.y, kCaretWidth, rect.height};
}

void TextInput::OnDraw(Painter& painter) {
  if (painter.Touching() || !label || !Focused()) return;
  // The phone was turned, or the field moves.
  if (CaretOnScreen() != reportedCaret || Screen::Pixels() != reportedScreen) ReportCaret();
  const Affine before = painter.ToScreen(), toNode = before * node->World().Inverse();
  if (Node* box = label->node->Parent()) {
    painter.SetToScreen(toNode * box->World());
    painter.Clip(box->LocalRect());
  }
  painter.SetToScreen(toNode * TextToWorld());
  auto fill = [&](Rect area, Color color) { painter.Picture(nullptr, {}, area, color); };
  auto [from, to] = std::minmax(caret, anchor);
  const size_t first = ShownSize({text.data(), from});
  if (!composed.empty()) {
    for (Rect each : label->Laid().RectsBetween(first, first + ShownSize(composed)))
      fill({each.x, each.y, each.width, 3}, label->GetColor());
  } else if (from != to) {
    for (Rect each : label->Laid().RectsBetween(first, ShownSize({text.data(), to})))
      fill(each, Color::Hex(0x8FD3FF, 0.6f));
  }
  if (caretShown) fill(CaretRect(), Color::Hex(0x469DF5));
  painter.SetToScreen(before);
}
