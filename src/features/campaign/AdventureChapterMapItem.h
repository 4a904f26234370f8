#pragma once

#include <functional>
#include <vector>

#include "engine/base/Shared.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

struct AdventureLevelConfig;

// The mark of one level on the chapter map.
class AdventureChapterLevelItem : public ElementHost {
  COMPONENT(AdventureChapterLevelItem, ElementHost)
 public:
  enum class State { Passed, Current, Ahead };

  // Only the current level's mark calls `onTap`.
  void Show(const AdventureLevelConfig& level, State state, std::function<void()> onTap);

 private:
  Element<Node> UnFinishObject{this, "UnFinishObject"}, FinishObject{this, "FinishObject"},
      FightingObject{this, "FightingObject"}, GotTreasureBox{this, "GotTreasureBox"};
  Element<Button> UnGotTreasureBox{this, "UnGotTreasureBox"}, ClickBtn{this, "ClickBtn"};
  Element<Text> LevelText{this, "LevelText"};
};

// A section of the map's path, with the marks of ten levels from the bottom up.
class AdventureChapterMapItem : public Component {
  COMPONENT(AdventureChapterMapItem, Component)
 public:
  std::vector<Ref<AdventureChapterLevelItem>> LevelItems;

  // Mirrors the path and the places of marks and boxes. Their pictures and labels stay readable.
  void HorizontalFlip();

 protected:
  void OnBind() override;
};

// Lets its node stretch and settle again and again, to draw the eye.
class AdventureScaleAnimation : public Component {
  COMPONENT(AdventureScaleAnimation, Component)
 protected:
  void OnStart() override { ShrinkUI(); }

 private:
  void ShrinkUI();
  void ExpandUI();
};
