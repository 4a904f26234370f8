/*
 * Moves the caret behind the text whenever the input on the same node gets the focus.
 */
#include "ui/widgets/InputFieldExt.h"

#include "engine/ui/TextInput.h"

void InputFieldExt::OnBind() {
  if (auto* input = node->Get<TextInput>())
    input->OnFocus([input](const std::string& text) { input->SetCaret(text.size()); });
}
