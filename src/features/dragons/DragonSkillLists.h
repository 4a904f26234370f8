#pragma once

#include "engine/ui/Text.h"
#include "ui/lists/ListOf.h"

struct DragonAttributeEntryConfig;

// A kind of bonus entry in one quality, at its highest level. A tap tells its value.
class DragonSkillItem : public ElementHost {
  COMPONENT(DragonSkillItem, ElementHost)
 public:
  struct Entry {
    Ptr<DragonAttributeEntryConfig> row;
    int32_t quality = 1;
  };
  void Show(const Entry& entry);

 protected:
  void OnCreate() override;

 private:
  void OpenBubble();

  Entry shown;

  Element<Image> Background{this, "Background"}, icon{this, "icon"};
  Element<Text> SkillName{this, "SkillName"}, LvText{this, "LvText"};
  Element<Button> ClickListener{this, "Background"};
};

// Lists every bonus entry that a dragon can have.
class DragonSkillDetailUIView : public UIView {
  COMPONENT(DragonSkillDetailUIView, UIView)
 public:
  static void ShowDetailPopup(const std::string& text);

 protected:
  void OnStart() override;

 private:
  ListOf<DragonSkillItem> entries{this, "entries"};
};

SCREEN(DragonSkillDetailUI)

// Tells what a kind's skill does at each of its five levels, and when a dragon reaches them.
class DragonSkillLevelDetailUIView : public UIView {
  COMPONENT(DragonSkillLevelDetailUIView, UIView)
 protected:
  void OnShow(int32_t kindId);
};

SCREEN(DragonSkillLevelDetailUI)
