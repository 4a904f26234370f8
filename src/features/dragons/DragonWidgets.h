#pragma once

#include <string>
#include <vector>

#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "ui/widgets/DragonStarsView.h"

struct DragonDetail;
struct DragonGenieConfig;
struct GenieBonus;

namespace Dragons {

// Lets the kind's figure idle. Without a kind nothing is drawn.
void ShowFigure(SkeletonGraphic* figure, const Ptr<DragonGenieConfig>& kind);
// Shows the kind's head in the frame of its quality. Without a kind the frame is empty.
void ShowHead(Image* icon, Image* frame, const Ptr<DragonGenieConfig>& kind);

}  // namespace Dragons

// One bonus entry of a dragon, or an empty frame. A tap explains the entry in a bubble.
class DragonSkillSlot : public ElementHost {
  COMPONENT(DragonSkillSlot, ElementHost)
 public:
  void Show(const Ptr<GenieBonus>& shown);
  void SetData(const std::string& bg, const std::string& icon, const std::string& lvText);
  void IsEmpty() { SkillContainer->SetActive(false); }

  Element<Node> NewIcon{this, "NewIcon"}, UpIcon{this, "UpIcon"};

 protected:
  void OnCreate() override;

 private:
  void OpenBubble();

  Element<Node> SkillContainer{this, "SkillContainer"};
  Element<Image> SkillBackground{this, "SkillBackground"}, SkillIcon{this, "SkillIcon"};
  Element<Text> LvText{this, "EntryLevel"};
  Element<Button> ClickListener{this, "SkillContainer"};
  Ptr<GenieBonus> bonus;
};

// Fills the slots that are its node's children with a dragon's bonus entries.
class DragonSkillSlots : public Component {
  COMPONENT(DragonSkillSlots, Component, hidesEmpty)
 public:
  void Show(const List<Ptr<GenieBonus>>& bonuses);
  // Also marks the entries that are new, and those that have gained a level.
  void ShowChanges(const List<Ptr<GenieBonus>>& before, const List<Ptr<GenieBonus>>& now);

 private:
  bool hidesEmpty = false;
};

// What a dragon adds to the hero's attack, life and defence.
class DragonPercentages : public Component {
  COMPONENT(DragonPercentages, Component, attack, life, defence)
 public:
  void Show(const DragonDetail& dragon, float share = 1);
  void ShowAlike(float fraction);

 private:
  Ref<Text> attack, life, defence;
};

// A dragon's name on the banner of its quality, with its level and stars.
class DragonLevelPanel : public ElementHost {
  COMPONENT(DragonLevelPanel, ElementHost)
 public:
  void Show(DragonDetail& dragon);

 private:
  Element<Text> LevelText{this, "LevelText"}, Name{this, "Name"};
  Element<Image> LevelBackground{this, "Banner"};
  Element<DragonStarsView> StarImages{this, "StarImages"};
};

// A dragon in a list to choose from.
class SelectDragonItem : public ElementHost {
  COMPONENT(SelectDragonItem, ElementHost)
 public:
  void Show(const Ptr<DragonDetail>& dragon, int32_t index);

  Element<Node> SelectedBg{this, "SelectedBg"}, InBattleIcon{this, "InBattleIcon"};
  Element<Text> StarText{this, "StarText"};

 private:
  Element<Image> DragonIcon{this, "DragonIcon"}, DragonLevelBg{this, "DragonLevelBg"};
  Element<DragonStarsView> DragonStars{this, "DragonStars"};
};
