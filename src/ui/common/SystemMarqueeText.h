#pragma once

#include <deque>

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

// Scrolls the server's announcements from right to left, one after the other. The strip is hidden
// when there are none.
class SystemMarqueeText : public ElementHost {
  COMPONENT(SystemMarqueeText, ElementHost, speed, loop)
 public:
  void AddMessage(const std::string& message);
  void ClearMessage();

 protected:
  void OnStart() override;

 private:
  void PlayNext();
  void ScrollText();

  float speed = 120;  // units a second
  bool loop = true;   // the first announcement repeats for ever
  Element<Node> root{this, "root"}, mask{this, "mask"};
  Element<Text> text{this, "text"};
  std::deque<std::string> messages;
  bool playing = false;
};
