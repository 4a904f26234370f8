#pragma once

#include <variant>

#include "engine/ui/Text.h"
#include "ui/lists/ListOf.h"

struct TalentCollection;
struct TalentDetail;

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
  void OnShow(std::variant<Ptr<TalentCollection>, Ptr<TalentDetail>> subject);

 private:
  void ShowCollection(const TalentCollection& collection);
  void ShowSkill(const TalentDetail& talent);

  Element<Text> TitleText{this, "txtTitle"};
  ListOf<TalentSkillDetailItem> ListContent{this, "ListContent"};
};

SCREEN(TalentSkillDetailUI)
