#include "progress/guide/GuideTextEffect.h"

#include "engine/base/Utf8.h"
#include "engine/scene/Node.h"
#include "engine/ui/Text.h"

COMPONENT_SOURCE(GuideTextEffect)

void GuideTextEffect::StartTextEffext(std::string content, float speed) {
  TextEffextRoutine.Stop();
  IsStopWhenDoingTextEffect = false;
  fullText = std::move(content);
  delay = speed;
  if (fullText.find("<color=#") != fullText.npos || !node->Active()) return Show(fullText);
  TextEffextRoutine = Start(TypeText());
}

void GuideTextEffect::StopTextEffext() {
  IsStopWhenDoingTextEffect = true;
  TextEffextRoutine.Stop();
  Show(fullText);
}

Routine GuideTextEffect::TypeText() {
  Show("");
  for (size_t units = 1; currentText != fullText; ++units) {
    co_await Seconds(delay);
    Show(Utf8::Head16(fullText, units));
  }
}

// What isn't typed yet takes its room already, so that the lines stay where they are.
void GuideTextEffect::Show(std::string_view text) {
  currentText = text;
  std::string shown = fullText;
  if (text.size() < fullText.size()) shown.insert(text.size(), Text::kUntyped);
  node->Get<Text>()->SetText(shown);
}
