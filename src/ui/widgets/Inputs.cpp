/*
 * Links text inputs with a web page's keyboard. A click sets the flag that the keyboard should be
 * up, a pointer that leaves may clear it, and typed text goes into the input on the same node. The
 * flag is only state: nothing here opens a keyboard.
 */
#include "ui/widgets/Inputs.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"

COMPONENT_SOURCE(InputFieldExt)
COMPONENT_SOURCE(PlatformInputs)
COMPONENT_SOURCE(WebInput)
COMPONENT_SOURCE(MiniGameFont)
COMPONENT_SOURCE(DisableButton)

void InputFieldExt::OnBind() {
  if (auto* input = node->Get<TextInput>())
    input->OnFocus([input](const std::string& text) { input->SetCaret(text.size()); });
}

void PlatformInputs::OnInput(const std::string& text) {
  // Never the text: it may be a password.
  Log::Debug("onInput:");
  // Text that arrives after the input has lost the focus is dropped.
  if (auto* input = node->Get<TextInput>(); input && input->Focused()) input->SetText(text);
}

void PlatformInputs::OnPointerClick(PointerEvent&) {
  Log::Debug("OnPointerClick");
  activeTime = Time::Real();
  ShowKeyboard();
}

void PlatformInputs::OnPointerExit(PointerEvent&) {
  Log::Debug("OnPointerExit");
  auto* input = node->Get<TextInput>();
  // An exit within 0.1 seconds of a click belongs to that tap and mustn't hide the keyboard it has
  // just asked for.
  if ((input && input->Focused()) || Time::Real() - activeTime < 0.1) return;
  activeTime = Time::Real();
  HideKeyboard();
}
