#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "foundation/config/Ids.h"
#include "ui/UIContext.h"

// What the player takes into battle: magic circle, dragon and talents. It opens over the campaign's
// curtain; both make way for the screen that changes one of these, and return when that closes.
class DungeonLineUpUIView : public UIView {
  COMPONENT(DungeonLineUpUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void OnAnyClick(std::initializer_list<const char*> buttons, const std::function<void()>& handler);
  // Covers a group while its feature is locked. Returns whether it is open.
  bool ShowLock(const std::string& group, Feature feature);
  void ShowMagicCircle();
  void ShowDragon();
  void ShowTalents();
  template <class Screen>
  void ChangeUI(std::function<void(typename Screen::ViewType&)> prepare = {});

  Element<Image> magicCircleIcon{this, "MagicCircleIcon"};
  Element<Text> magicCircleName{this, "MagicCircleName"};
  Element<Image> dragonBackground{this, "DragonBackground"}, dragonIcon{this, "DragonIcon"};
  Element<Text> dragonName{this, "DragonName"}, talentCount{this, "TalentCount"};
  Element<Image> talentBackgrounds[3] = {
      {this, "TalentBackground"}, {this, "TalentBackground1"}, {this, "TalentBackground2"}};
  Element<Image> talentIcons[3] = {
      {this, "TalentIcon"}, {this, "TalentIcon1"}, {this, "TalentIcon2"}};
  Element<Button> talentLocks[3] = {
      {this, "TalentMaskLocked0"}, {this, "TalentMaskLocked1"}, {this, "TalentMaskLocked2"}};
};

SCREEN(DungeonLineUpUI, .Layer = UILayer::Top)
