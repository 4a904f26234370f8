#pragma once

#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

class GuideTextEffect;
struct GuideHint;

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
  // A hint without a message hides it. Without its offsets from the target's middle the bubble
  // stands above. It follows the target, and is moved as far as it takes to stay on the screen.
  void ShowAt(Node* newTarget, const GuideHint& hint);

 protected:
  void OnLateFrame() override;

 private:
  void Place();

  Ref<Node> tail, speaker, target;
  Vec2 wantedOffset;
};
