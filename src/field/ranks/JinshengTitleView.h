#pragma once

#include "engine/base/Shared.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

struct LevelTaskConfig;

// The card of a rank: its insignia, stars, name and level cap.
class JinshengTitleView : public ElementHost {
  COMPONENT(JinshengTitleView, ElementHost)
 public:
  void SetData(const Ptr<LevelTaskConfig>& rank);

 private:
  Element<Node> Stars{this, "Stars"};
  Element<Image> Icon{this, "Icon"};
  Element<Text> TitleText{this, "TitleText"}, LevelText{this, "LevelText"};
};
