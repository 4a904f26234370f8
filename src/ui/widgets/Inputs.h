#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/TextInput.h"

// Beside a text input: puts the caret at the end of the text when the input gets the focus.
class InputFieldExt : public Component {
  COMPONENT(InputFieldExt, Component)
 protected:
  void OnBind() override;
};

// Beside a text input: tracks whether a web page's on-screen keyboard should be up, and takes the
// text that is typed there.
class PlatformInputs : public Component {
  COMPONENT(PlatformInputs, Component)
 public:
  bool isShowKeyboard = false;

  void ShowKeyboard() { isShowKeyboard = true; }
  void HideKeyboard() { isShowKeyboard = false; }
  void OnInput(const std::string& text);
  void OnConfirm() { HideKeyboard(); }
  void OnComplete() { HideKeyboard(); }

 protected:
  using Component::OnInput;
  void OnPointerClick(PointerEvent&) override;
  void OnPointerExit(PointerEvent&) override;
  void OnDestroy() override { HideKeyboard(); }

 private:
  double activeTime = 0;
};

// Marks the node "WebInput", to which a web page addresses what the player types.
class WebInput : public Component {
  COMPONENT(WebInput, Component)
};

// Names the font, text and input that a mini-game host replaces with its own.
class MiniGameFont : public Component {
  COMPONENT(MiniGameFont, Component, FONT_ASSET, text, inputField)
 public:
  std::string FONT_ASSET;
  Ref<Text> text;
  Ref<TextInput> inputField;
};

// Drops the handlers that code has added before its first frame, so that a tap only runs the view
// file's operation.
class DisableButton : public Button {
  COMPONENT(DisableButton, Button)
 protected:
  void OnStart() override { RemoveAllClicks(); }
};
