#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

// Explains something page by page. View files write <HintDialog> around some <HintPage/>.
class HintPages : public ElementHost {
  COMPONENT(HintPages, ElementHost)
 protected:
  void OnStart() override;

 private:
  void ShowPage(int32_t index);

  int32_t curTutId = 0;

  Element<Node> listTut{this, "ListTut"};
  Element<Button> nextBtn{this, "NextTutBtn"}, prevBtn{this, "PrevTutBtn"};
  Element<Text> pageText{this, "PageText"};
};
