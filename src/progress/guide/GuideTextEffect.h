#pragma once

#include <string>

#include "engine/scene/Component.h"

// Types a text out, letter by letter, in the Text of its node.
class GuideTextEffect : public Component {
  COMPONENT(GuideTextEffect, Component)
 public:
  bool IsStopWhenDoingTextEffect = false;  // the player has cut the typing short

  // `speed` is in seconds a character. A text with a colour tag is shown whole at once.
  void StartTextEffext(std::string content, float speed);
  // Shows the rest of the text.
  void StopTextEffext();

 private:
  Routine TypeText();
  void Show(std::string_view text);

  float delay = 0;
  std::string fullText, currentText;
  RoutineHandle TextEffextRoutine;
};
