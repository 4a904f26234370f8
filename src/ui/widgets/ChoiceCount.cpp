/*
 * Writes a count into a text and turns it green when complete, keeping the text's earlier colour
 * in a component on the same node.
 */
#include "ui/widgets/ChoiceCount.h"

#include "engine/scene/Node.h"

COMPONENT_SOURCE(ChoiceCount)

constexpr Color kGreenOnDark = Color::Hex(0xB4EC7C), kGreenOnPaper = Color::Hex(0x1F6536);

void ChoiceCount::Show(Text& label, std::string_view count, bool isComplete) {
  auto* own = label.node->Get<ChoiceCount>();
  if (!own) {
    own = label.node->Add<ChoiceCount>();
    // Taken only on the first call, since later the text may already be green.
    own->open = label.GetColor();
  }
  label.SetText(count);
  // A bright own colour is taken as a sign of a dark background, which needs the paler green.
  bool isOnDark = own->open.g > 0.5f;
  label.SetColor(!isComplete ? own->open : isOnDark ? kGreenOnDark : kGreenOnPaper);
}
