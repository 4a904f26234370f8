#pragma once

#include "engine/scene/Node.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"

// A text that the player writes, shown by `label` in a box that usually has a Mask. SetText calls
// no handlers. Tab moves on to the next field of the same view.
class TextInput : public Selectable, public ValueControl<std::string> {
  COMPONENT(TextInput, Selectable, text, limit, password, label, placeholder)
 public:
  using Handler = std::function<void(const std::string&)>;

  const std::string& GetText() const { return text; }
  void SetText(std::string_view value);
  // Keys and typed text arrive while it has the focus.
  void Focus();
  bool Focused() const;
  // Before which byte of the text the next character goes.
  size_t Caret() const { return caret; }
  void SetCaret(size_t to) { Select(to, to); }
  // Where a text changes its direction, a caret between two letters can stay behind the first one.
  void Select(size_t from, size_t to, bool staysBehind = false);

  int OnFocus(Handler handler) { return focused.Add(std::move(handler)); }
  int OnSubmit(Handler handler) { return submitted.Add(std::move(handler)); }  // the enter key
  int OnEndEdit(Handler handler) { return ended.Add(std::move(handler)); }     // the focus has gone

 protected:
  void OnCreate() override;
  void OnDeactivate() override;
  void OnDraw(Painter& painter) override;
  void OnPointerClick(PointerEvent& event) override;
  void OnSelect() override;
  void OnDeselect() override;
  void OnInput(const InputEvent& event) override;
  void ShowState() override;

 private:
  void HandleKey(const InputEvent& key);
  void MoveSideways(bool toRight, bool selects);
  void EraseBefore();
  void EraseAfter();
  void FocusNeighbour(bool backwards);
  void InsertText(std::string_view typed);
  void UpdateLabel();
  // Tells the system where the next character goes.
  void ReportCaret();
  Rect CaretOnScreen() const;
  Routine Blink();
  // In the label's text, whose upper left corner is the origin.
  Affine TextToWorld() const;
  Rect CaretRect() const;
  // How many bytes of the label's text show a part of this one.
  size_t ShownSize(std::string_view part) const;
  size_t OffsetOf(size_t shown) const;

  std::string text;
  uint32_t limit = 256;  // in UTF-16 units; 0: none
  bool password = false;
  Ref<Text> label;
  Ref<Node> placeholder;  // there while the text is empty

  std::string composed;          // by an input method, not yet part of the text
  size_t caret = 0, anchor = 0;  // what lies between them is selected
  bool staysBehind = false;
  Rect reportedCaret;
  Vec2 reportedScreen;
  bool caretShown = false;
  double tapped = 0;
  Signal<const std::string&> focused, submitted, ended;
};
