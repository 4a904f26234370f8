#pragma once

#include "engine/ui/Text.h"
#include "ui/lists/ListOf.h"

struct TalentCollectionConfig;
struct TalentConfig;

class TalentSkillDetailItem : public ElementHost {
  COMPONENT(TalentSkillDetailItem, ElementHost)
 public:
  struct Line {
    std::string title, requirement, effect;
    bool isMet = false;
  };
  void Show(const Line& line);

 private:
  Element<Text> text1{this, "text1"}, text2{this, "text2"}, text3{this, "text3"};
};

// What each level of a collection, or of a talent's skill, requires and brings.
class TalentSkillDetailUIView : public UIView {
  COMPONENT(TalentSkillDetailUIView, UIView)
 protected:
  // Without a talent it explains the collection.
  void OnShow(int32_t talentId, int32_t collectionId = 0);

 private:
  void ShowCollection(const TalentCollectionConfig& row);
  void ShowSkill(const TalentConfig& row);

  Element<Text> TitleText{this, "txtTitle"};
  ListOf<TalentSkillDetailItem> ListContent{this, "ListContent"};
};

SCREEN(TalentSkillDetailUI)
