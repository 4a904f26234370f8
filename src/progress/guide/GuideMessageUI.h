#pragma once

#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

class GuideTextEffect;

// A message box or a speech bubble whose text is typed out.
class GuideMessageUI : public Component {
  COMPONENT(GuideMessageUI, Component, SkipBtn, ContentText)
 public:
  Ref<Button> SkipBtn;  // for the screen that hosts the box; it may be absent
  Ref<Text> ContentText;

  // `speed` is in seconds a character.
  void SetContent(const std::string& content, float speed);
  bool IsTextEffectFinish() const;
  GuideTextEffect& TextEffect() const;
  // Shows the box, growing from nothing.
  void PopIn();

 private:
  std::string contentStr;
};

// The bubble beside a highlighted element. Its tail points at the element, and the fairy who speaks
// stands at the side that has room for her.
class GuideBubble : public GuideMessageUI {
  COMPONENT(GuideBubble, GuideMessageUI, tail, speaker)
 public:
  // An empty message hides it. The offsets from `center`, a point of its parent, are numbers as
  // texts; without them it stands above. It is moved as far as it takes to stay on the screen.
  void ShowAt(Vec2 center, const std::string& message, const std::string& moveX,
              const std::string& moveY);

 private:
  Ref<Node> tail, speaker;
};
